/** Of the style sheets: an inch has 96 pixels there, whatever the screen. */
export const PX_PER_MM = 96 / 25.4;
