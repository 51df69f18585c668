/*
 * Checks in a real browser how the controls for choosing behave with keyboard, focus, accessible
 * names and computed styles. The small components at the end hold the state that these controls
 * leave to their parent, so each test goes the whole way from key press to redrawn control.
 */
import { useState } from "react";
import { expect, onTestFinished, test } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { lookAway, show } from "../../testing/show";
import { useSteadyKeyboard } from "../focus/useSteadyKeyboard";
import { UndoIcon } from "../icons/icons";
import { Button } from "./Button";
import { Card } from "./Card";
import { Field } from "./Field";
import { IconButton } from "./IconButton";
import { LineButton } from "./LineButton";
import { ListRow } from "./ListRow";
import { Select } from "./Select";
import { Tabs } from "./Tabs";
import { TextInput } from "./TextInput";

test("the arrow keys show the next tab", async () => {
  show(<Dock />);
  // Tab lands on "Páginas", the only tab with tabIndex 0, and the arrow moves on from there.
  await userEvent.keyboard("{Tab}{ArrowRight}");
  await expect.element(page.getByRole("tab", { name: "Estilos", selected: true })).toHaveFocus();
  // From "Estilos" the first press reaches "Páginas" and the second wraps round to "Libro", the
  // last tab.
  await userEvent.keyboard("{ArrowLeft}{ArrowLeft}");
  await expect.element(page.getByRole("tabpanel", { name: "Libro" })).toHaveTextContent("Aquí: Libro");
});

test("a select gives the value of its option, and cuts a text that is too long", async () => {
  show(<BookChoice />);
  const select = page.getByRole("combobox", { name: "Libro" });
  // The first span is the one in the select's own button, which holds the text of the closed box.
  const text = select.element().querySelector("span");
  // The text must end more than 20 pixels before the right edge of the box, though the title is
  // far too long for it.
  expect(text?.getBoundingClientRect().right).toBeLessThan(select.element().getBoundingClientRect().right - 20);

  await select.selectOptions("Dos");
  await expect.element(select).toHaveValue("2");
  // Shows that the number 2 came back and not the string "2" of the DOM: the text is looked up
  // with `===`, and a string would find no option.
  expect(text?.textContent).toBe("Dos");
});

test("what is chosen can still be told where the author's system sets the colours", async () => {
  const { send } = cdp() as unknown as { send: (method: string, options: object) => Promise<void> };
  await send("Emulation.setEmulatedMedia", { features: [{ name: "forced-colors", value: "active" }] });
  // The emulation is set on the browser page, not on what is rendered, so it would carry over into
  // later tests.
  onTestFinished(() => send("Emulation.setEmulatedMedia", { features: [] }));
  show(
    <>
      <Dock />
      {[true, false].map((isChosen) => (
        <div key={`${isChosen}`}>
          <Button pressed={isChosen}>Botón</Button>
          <IconButton pressed={isChosen} icon={<UndoIcon />} label="Herramienta" />
          <LineButton current={isChosen}>Línea</LineButton>
          <Card selected={isChosen}>Tarjeta</Card>
          <ListRow selected={isChosen} title="Fila" />
        </div>
      ))}
    </>,
  );
  // One list per group, telling for each control whether it has a background image. The selector
  // takes only the two divs that directly hold a card, the chosen group first.
  const looks = [...document.querySelectorAll("div:has(> .mlv-card)")].map((group) =>
    [...group.children].map((it) => getComputedStyle(it).backgroundImage !== "none"),
  );
  expect(looks).toEqual([Array(5).fill(true), Array(5).fill(false)]);
  // "Páginas" is current at the start and "Estilos" is not; what tells tabs apart is the colour of
  // their `::before`.
  const [current, other] = [...document.querySelectorAll("[role=tab]")].map((tab) => getComputedStyle(tab, "::before"));
  expect(current?.backgroundColor).not.toBe(other?.backgroundColor);
});

test("a tool that its own press switches off keeps the keyboard until it is left", async () => {
  show(<StepsBack />);
  const undo = page.getByRole("button", { name: "Deshacer" });
  // Two presses bring the steps from 2 to 0. The other two must do nothing, since a switched-off
  // `IconButton` has no click handler even while it keeps the focus.
  await userEvent.keyboard("{Tab}{Enter}{Enter}{Enter}{Enter}");
  await expect.element(undo).toHaveFocus();
  await expect.element(undo).toHaveAttribute("aria-disabled", "true");
  await lookAway();
  await expect.element(undo).toHaveFocus();
  // While it has the focus, the button is only `aria-disabled`; the real attribute would take the
  // keyboard from it.
  await expect.element(undo).toHaveProperty("disabled", false);
  await expect.element(page.getByRole("status")).toHaveTextContent("0");
  // Leaving fires the blur that lets the real `disabled` through.
  await userEvent.keyboard("{Tab}");
  await expect.element(undo).toBeDisabled();
});

test("a field ties its error to the control", async () => {
  show(
    <Field label="Título" error="Escribe primero el título.">
      <TextInput />
    </Field>,
  );
  // Finding the input by this name already proves that the label points at the id which `Field`
  // passed down.
  const input = page.getByRole("textbox", { name: "Título" });
  await expect.element(input).toHaveAccessibleDescription("Escribe primero el título.");
  await expect.element(input).toBeInvalid();
});

/**
 * Value and text are equal, so the panel can show the current value as its words.
 */
const TABS = ["Páginas", "Estilos", "Libro"].map((text) => ({ value: text, text }));

function Dock() {
  const [tab, setTab] = useState("Páginas");
  return (
    <Tabs label="Panel" tabs={TABS} value={tab} onChange={setTab}>
      Aquí: {tab}
    </Tabs>
  );
}

function StepsBack() {
  useSteadyKeyboard();
  const [steps, setSteps] = useState(2);
  return (
    <>
      <IconButton label="Deshacer" icon={<UndoIcon />} disabled={steps === 0} onClick={() => setSteps(steps - 1)} />
      <output>{steps}</output>
    </>
  );
}

/**
 * One option without a group and one with, so both ways of drawing options are used.
 */
const BOOKS = [
  { value: 1, text: "Lo que calla el agua, o la última fundición de los hermanos Marlasca" },
  { value: 2, text: "Dos", group: "Otros" },
];

function BookChoice() {
  const [book, setBook] = useState(1);
  // The narrow box forces the first title to be cut.
  return (
    <div style={{ width: 200 }}>
      <Select label="Libro" value={book} options={BOOKS} onChange={setBook} />
    </div>
  );
}
