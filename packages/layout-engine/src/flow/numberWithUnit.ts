/**
 * Inside it no line ends: a number and the sign of what it counts, as «3 %» and «1.500 km», or its own thousands, as «12 000».
 * It begins with the last digit before the blank and ends with the first sign behind it.
 */
export const NUMBER_WITH_UNIT =
  /\d (?=[%‰°€$£]|\d{3}(?!\d)|(?:[kcm]?m[²³]?|ha|[km]?g|[cm]?l|h|min|s)(?![\p{L}\p{N}\u00AD]))./gu;
