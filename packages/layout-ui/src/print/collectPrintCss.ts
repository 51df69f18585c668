/** The window's own rules that a drawing needs when it is printed apart from it: its faces, colours and pages. */
export function collectPrintCss(): string {
  return [...document.styleSheets]
    .flatMap((sheet) => [...sheet.cssRules].map((rule) => ruleForPrint(rule, sheet.href ?? document.baseURI)))
    .filter((text) => text !== "")
    .join("\n");
}

const OF_PAGES = /\.mlv-(page|pframe)/;

function ruleForPrint(rule: CSSRule, sheetUrl: string): string {
  if (rule instanceof CSSFontFaceRule) return withWholeUrls(rule.cssText, sheetUrl);
  if (rule instanceof CSSImportRule) return "";
  const isColours = rule instanceof CSSStyleRule && rule.selectorText.startsWith(":root");
  return isColours || OF_PAGES.test(rule.cssText) ? rule.cssText : "";
}

/** The print document lies elsewhere, so the way from one file to the next is lost there. */
function withWholeUrls(css: string, base: string): string {
  return css.replace(/url\("([^"]*)"\)/g, (_, url) => `url("${new URL(url, base).href}")`);
}
