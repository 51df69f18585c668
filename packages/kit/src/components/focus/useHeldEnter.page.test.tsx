import { useRef } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../../testing/show";
import { Button } from "../base/Button";
import { TextArea, TextInput } from "../base/TextInput";
import { useHeldEnter } from "./useHeldEnter";

function Page() {
  useHeldEnter();
  const text = useRef<HTMLTextAreaElement>(null);
  const write = () => text.current?.focus();
  return (
    <>
      <Button onClick={write}>Escribir</Button>
      <form action={write}>
        <TextInput aria-label="Nombre" />
      </form>
      <TextArea ref={text} aria-label="Texto" />
    </>
  );
}

test("an Enter held on a button or a name writes nothing into the text that it led to; one held in the text does", async () => {
  show(<Page />);
  const text = page.getByLabelText("Texto");
  for (const place of [page.getByRole("button"), page.getByLabelText("Nombre")]) {
    (place.element() as HTMLElement).focus();
    await userEvent.keyboard("{Enter>4/}");
    await expect.element(text).toHaveFocus();
    await expect.element(text).toHaveValue("");
  }
  await userEvent.keyboard("uno");
  await userEvent.keyboard("{Enter>3/}");
  await expect.element(text).toHaveValue("uno\n\n\n");
});
