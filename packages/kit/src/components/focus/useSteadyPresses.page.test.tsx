import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../../testing/show";
import { Button } from "../base/Button";
import { Checkbox } from "../base/Checkbox";
import { Disclosure } from "../base/Disclosure";
import { TextInput } from "../base/TextInput";
import { useDraft } from "../useDraft";
import { useSteadyPresses } from "./useSteadyPresses";

function Tags() {
  useSteadyPresses();
  const [tag, setTag] = useState("");
  const [isKnown, setKnown] = useState(false);
  const [closed, setClosed] = useState(0);
  return (
    <>
      <p style={{ height: 40 * tag.length }}>{tag}</p>
      <TextInput aria-label="Etiqueta" {...useDraft<HTMLInputElement>("", setTag)} />
      <Checkbox label="Conocida" checked={isKnown} onChange={setKnown} />
      <Button onClick={() => setClosed(closed + 1)}>Cerrar</Button>
      <Disclosure title="Más">Nada más</Disclosure>
      <output>{closed}</output>
    </>
  );
}

test("a press counts for its button also when leaving a box moved it away, but not when the author lets go elsewhere", async () => {
  show(<Tags />);
  const tag = page.getByRole("textbox");
  const close = page.getByRole("button");
  const count = page.getByRole("status");
  await tag.fill("mar");
  await page.getByText("Conocida").click({ delay: 100 });
  await expect.element(page.getByRole("checkbox")).toBeChecked();
  await tag.fill("marea");
  await close.click({ delay: 100 });
  await expect.element(count).toHaveTextContent("1");
  await tag.fill("mareante");
  await page.getByText("Más", { exact: true }).click({ delay: 100 });
  await expect.element(page.getByRole("group")).toHaveAttribute("open");
  await close.click();
  await expect.element(count).toHaveTextContent("2");
  await userEvent.dragAndDrop(close, tag);
  await expect.element(count).toHaveTextContent("2");
});
