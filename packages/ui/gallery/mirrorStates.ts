const STATES = /:(hover|focus-visible|focus)\b(?!-)/g;

/** Lets a still picture show the pointer and the keyboard: every rule for `:hover` also holds for the class `as-hover`. */
export function mirrorStates(): void {
  for (const sheet of document.styleSheets) mirror(sheet);
}

function mirror(rules: CSSStyleSheet | CSSGroupingRule): void {
  for (let index = rules.cssRules.length - 1; index >= 0; index--) {
    const rule = rules.cssRules[index];
    if (rule instanceof CSSStyleRule && rule.selectorText.search(STATES) >= 0) {
      const selector = rule.selectorText.replace(STATES, ".as-$1");
      rules.insertRule(`${selector} { ${rule.style.cssText} }`, index + 1);
    } else if (rule instanceof CSSGroupingRule) {
      mirror(rule);
    }
  }
}
