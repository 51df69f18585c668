/** The page's policy allows no style elements, so the menu brings a sheet made by script. Its colours are the page's. */
export function menuSheet(): CSSStyleSheet {
  // The sheet does nothing until it is adopted, and it has to be adopted in a shadow root, since
  // :host matches nowhere else. Each call makes a new one.
  const sheet = new CSSStyleSheet();
  // An entry of one line is 32px high: 20px of line and twice 6px of padding. In a window 360px
  // wide the menu grows to 344px at most, not 400px. Disabled entries have a focus colour because
  // they too can hold the focus. The keyframes name just the start, so the menu fades in to its
  // normal opacity.
  sheet.replaceSync(`
    :host {
      display: contents;
    }
    [role="menu"] {
      inset: auto;
      margin: 0;
      box-sizing: border-box;
      min-width: 240px;
      max-width: min(400px, 100vw - 16px);
      max-height: calc(100vh - 16px);
      overflow: auto;
      scrollbar-width: thin;
      padding: 8px 0;
      border: 1px solid var(--mlv-line-strong);
      border-radius: var(--mlv-radius);
      background: var(--mlv-panel);
      box-shadow: var(--mlv-shadow-modal);
      color: var(--mlv-text);
      font: 400 13px / 20px var(--mlv-font-ui);
      outline: none;
      animation: appear 120ms;
    }
    [role="menuitem"] {
      box-sizing: border-box;
      min-height: 32px;
      padding: 6px 16px;
      overflow-wrap: anywhere;
      cursor: default;
      user-select: none;
      outline: none;
    }
    [role="menuitem"]:focus {
      background: var(--mlv-selected);
    }
    [aria-disabled="true"] {
      color: var(--mlv-text-muted);
    }
    [aria-disabled="true"]:focus {
      color: var(--mlv-text-soft);
    }
    [role="separator"] {
      height: 1px;
      margin: 8px 0;
      background: var(--mlv-line);
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      [role="menu"] {
        animation: none;
      }
    }
  `);
  return sheet;
}
