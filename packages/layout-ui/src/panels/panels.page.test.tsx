/*
 * Drives the dialog, the styles panel and the pages panel in a real browser, finding elements by
 * role and accessible name. openDialog and openStyles render a component with spies as callbacks
 * and return the spies, so a test acts as the author would and then checks what was reported. The
 * tests share one layout bundle. Since styleLabels answers with the key, label keys such as
 * "remove" serve as button names, while the pages test brings texts of its own.
 */
import type { ParagraphStyle } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { createLayoutBundle, paragraphStyleUse, STYLE_IDS } from "@marlevo/layout-engine";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fontChoices } from "./fontChoices";
import { styleLabels } from "./labels.fixture";
import { PagesPanel } from "./PagesPanel";
import { StyleDialog } from "./StyleDialog";
import { StylesPanel, type StylesPanelProps } from "./StylesPanel";

const bundle = createLayoutBundle({ id: "libro" });
const { paragraphStyles } = bundle.styles;
/**
 * The cast holds only while the bundle has a style with this id; find would otherwise give
 * undefined.
 */
const title = paragraphStyles.find(({ id }) => id === STYLE_IDS.chapterTitle) as ParagraphStyle;
/**
 * Exact, because names are otherwise matched by part: "Ir a la página 1" would also fit page 10.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });

function openDialog(style: ParagraphStyle = title) {
  const told = { onSave: vi.fn(), onCancel: vi.fn(), onPreview: vi.fn() };
  // No project fonts and one installed family, so the search for "gar" below has a match in the
  // system group too.
  const fonts = fontChoices([], ["Garamond"]);
  show(
    <StyleDialog kind="paragraph" style={style} all={paragraphStyles} labels={styleLabels} fonts={fonts} {...told} />,
  );
  return told;
}

test("a style is changed beside the pages, which show it before it is stored", async () => {
  const { onSave, onPreview } = openDialog();
  await expect.element(page.getByRole("textbox", { name: "name" })).toHaveFocus();
  // Typed without clearing the field, yet the name expected later is just "Portadilla": typing has
  // to replace the old name.
  await userEvent.keyboard("Portadilla");
  await page.getByRole("tab", { name: "catBasic" }).click();
  const size = page.getByRole("textbox", { name: "fontSize" });
  // The comma is the decimal sign here; the draft then holds the number 15.5.
  await size.fill("15,5");
  // With the preview box not ticked yet, the dialog reports null instead of a draft.
  await expect.poll(() => onPreview).toHaveBeenLastCalledWith(null);
  await page.getByRole("checkbox", { name: "preview" }).click();
  await expect.poll(() => onPreview).toHaveBeenLastCalledWith({ ...title, name: "Portadilla", fontSize: 15.5 });

  // An emptied field falls back to the inherited size, shown as placeholder. The arrow key steps
  // on from that value, 10,5 to 10,6.
  await size.fill("");
  await expect.element(size).toHaveAttribute("placeholder", "10,5");
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(size).toHaveValue("10,6");
  await page.getByRole("combobox", { name: "fontStyle" }).selectOptions("fsItalic");
  await page.getByRole("tab", { name: "catIndents" }).click();
  await button("alignCenter").click();
  // Measured before the key press, because the dialog is moved by its title button: one arrow key
  // shifts it 40 pixels.
  const { x } = page.getByRole("dialog").element().getBoundingClientRect();
  button("dialogParagraph").element().focus();
  await userEvent.keyboard("{ArrowRight}");
  expect(page.getByRole("dialog").element().getBoundingClientRect().x).toBe(x + 40);
  await button("ok").click();
  // Clicking alignCenter takes the style's own alignment off, so the saved style has no `align`
  // and inherits it.
  const { align: _inherited, ...rest } = title;
  expect(onSave).toHaveBeenCalledWith({ ...rest, name: "Portadilla", fontSize: 10.6, bold: false, italic: true });
});

test("a font is found by typing, and Escape closes its list before the dialog", async () => {
  const { onCancel, onSave } = openDialog();
  await page.getByRole("tab", { name: "catBasic" }).click();
  const family = page.getByRole("combobox", { name: "fontFamily" });
  await family.fill("gar");
  // The pattern fixes the order: bundled families first, then the system heading with the
  // installed one at the very end.
  await expect
    .element(page.getByRole("listbox"))
    .toHaveTextContent(/EB Garamond.*Cormorant Garamond.*System.*Garamond$/);
  // The first arrow reaches EB Garamond, the second Cormorant Garamond, and Enter takes it.
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}");
  await expect.element(family).toHaveValue("Cormorant Garamond");
  await userEvent.keyboard("{ArrowDown}");
  await expect
    .element(page.getByRole("listbox").getByRole("option", { selected: true }))
    .toHaveTextContent("Cormorant Garamond");
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("listbox")).not.toBeInTheDocument();
  expect(onCancel).not.toHaveBeenCalled();
  // A family that matches nothing in the list is still kept and saved as typed.
  await family.fill("Mi letra");
  await expect.element(page.getByRole("listbox")).toHaveTextContent("fontsNoMatch");
  await button("ok").click();
  expect(onSave).toHaveBeenCalledWith({ ...title, fontFamily: "Mi letra" });
  // The dialog is still there after "ok", since onSave is only a spy, so this Escape reaches it
  // and cancels.
  await userEvent.keyboard("{Escape}");
  expect(onCancel).toHaveBeenCalledOnce();
});

/**
 * `props` is spread last, so a test can add `writing` or replace any default. A callback passed
 * this way also replaces the returned spy of the same name.
 */
function openStyles(props: Partial<StylesPanelProps> = {}) {
  const told = { onDeleteParagraph: vi.fn(), onEditParagraph: vi.fn() };
  const nothing = () => {};
  const fonts = {
    fonts: [],
    version: 0,
    preview: nothing,
    ensure: async () => {},
    add: async () => {},
    remove: async () => {},
  };
  show(
    <StylesPanel
      styles={bundle.styles}
      labels={styleLabels}
      usageOf={(id) => paragraphStyleUse(bundle, id)}
      fonts={fonts}
      onEditCharacter={nothing}
      onDuplicateParagraph={nothing}
      onDeleteCharacter={nothing}
      onUse={nothing}
      {...told}
      {...props}
    />,
  );
  return told;
}

/**
 * Matched by part, because a row's button holds the summary as well as the style's name.
 */
const styleRow = (name: string) => page.getByRole("list", { name: "listLabel" }).getByRole("button", { name });

test("a style is deleted only after the author has seen what uses it", async () => {
  const { onDeleteParagraph } = openStyles();
  await expect.element(button("remove")).toBeDisabled();
  await styleRow("Título de capítulo").click();
  await button("remove").click();
  const question = page.getByRole("alertdialog", { name: "confirmDelete Título de capítulo" });
  await expect.element(question).toHaveTextContent("usedIn useChapterTitle");
  await userEvent.keyboard("{Escape}");
  await expect.element(question).not.toBeInTheDocument();
  // Cancelling keeps the row selected, so the question can be opened again without another click
  // on it.
  await button("remove").click();
  await button("confirmYes").click();
  expect(onDeleteParagraph).toHaveBeenCalledWith(title.id);
});

test("while the author writes on a page, a style goes to the text, which keeps the keyboard", async () => {
  const apply = vi.fn();
  openStyles({ writing: { styleId: STYLE_IDS.body, characterId: null, apply, applyCharacter: apply } });
  // Plays the text on the page. It is added to the body directly, outside the rendered panel, so
  // the test has to remove it itself.
  const text = document.body.appendChild(document.createElement("textarea"));
  text.focus();
  await expect.element(styleRow("Cuerpo")).toHaveTextContent("● Cuerpo");
  await styleRow("Epígrafe").click();
  expect(apply).toHaveBeenCalledWith(STYLE_IDS.epigraph);
  expect(document.activeElement).toBe(text);
  text.remove();
});

test("a long book shows the small pages in sight, and follows the author to any of them", async () => {
  const told = { onGo: vi.fn(), onApplyMaster: vi.fn(), onApplyMasterToAll: vi.fn(), onEditMaster: vi.fn() };
  const labels = {
    dockPages: "Páginas",
    mastersTitle: "Páginas madre",
    masterNone: "[Ninguna]",
    masterEdit: "Editar",
    masterApplyAll: "A todas",
    goToPage: (number: number) => `Ir a la página ${number}`,
  };
  // Only the active page varies between renders. It counts from 0, while the labels count from 1:
  // 500 is "Ir a la página 501".
  const panel = (active: number) => (
    <div style={{ display: "flex", width: 300, height: 600 }}>
      <PagesPanel
        count={800}
        facing
        active={active}
        pageSize={{ width: 152.4, height: 228.6 }}
        framesOf={() => []}
        chapterOn={(page) => (page === 500 ? "Capítulo XX" : undefined)}
        masters={bundle.masters}
        activeMasterId={null}
        labels={labels}
        {...told}
      />
    </div>
  );
  const root = show(panel(0));
  await expect.element(button("Ir a la página 1")).toHaveAttribute("aria-current", "page");
  // The page's 2:3 shape is kept: 152.4 by 228.6 becomes 58 by 87.
  expect(button("Ir a la página 1").element().getBoundingClientRect()).toMatchObject({ width: 58, height: 87 });
  root.render(panel(500));
  await expect.element(button("Ir a la página 501")).toBeInViewport();
  await expect.element(button("Ir a la página 501")).toHaveTextContent("Cap. XX");
  // Of 800 pages only those near the visible part may be in the document.
  expect(document.querySelectorAll(".mlv-thumb").length).toBeLessThan(60);
  await button("Ir a la página 502").click();
  expect(told.onGo).toHaveBeenCalledWith(501);
  button("A todas A-Maestra").element().focus();
  // Tab enters the pages at the active one, 500, and two arrows lead to 502. The earlier click on
  // 501 left `active` as it was, because onGo is a spy.
  await userEvent.keyboard("{Tab}{ArrowRight}{ArrowRight}{Enter}");
  expect(getComputedStyle(document.activeElement as Element).outlineWidth).toBe("2px"); // a ring around the one with the keyboard
  expect(told.onGo).toHaveBeenLastCalledWith(502);
  await userEvent.keyboard("{Shift>}{Tab}{Tab}{/Shift}");
  await expect.element(button("A todas A-Maestra")).toHaveFocus();
  await expect.element(button("[Ninguna]")).toHaveAttribute("aria-pressed", "true");
  await page.getByRole("button", { name: "A todas" }).click();
  expect(told.onApplyMasterToAll).toHaveBeenCalledWith(bundle.masters[0]?.id);
});
