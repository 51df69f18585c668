/** A raised number, or the letter of «n.º» and «5.ª», has signs of its own. Without them «m²» would become «m2». */
export function withRaisedSigns(raised: string): string {
  return /^\s*(?:\d+|[oa])\s*$/.test(raised) ? raised.replace(/\S/g, (letter) => RAISED[letter] ?? letter) : raised;
}

const RAISED: Readonly<Record<string, string>> = {
  ...Object.fromEntries([..."⁰¹²³⁴⁵⁶⁷⁸⁹"].entries()),
  o: "º",
  a: "ª",
};
