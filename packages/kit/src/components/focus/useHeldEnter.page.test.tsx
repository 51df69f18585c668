import { useRef } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../../testing/show";
import { Button } from "../base/Button";
import { TextArea } from "../base/TextInput";
import { useHeldEnter } from "./useHeldEnter";

function Page() {
  useHeldEnter();
  const text = useRef<HTMLTextAreaElement>(null);
  return (
    <>
      <Button onClick={() => text.current?.focus()}>Escribir</Button>
      <TextArea ref={text} aria-label="Texto" />
    </>
  );
}

test("an Enter held on a button writes nothing into the text that it led to; one held in the text does", async () => {
  show(<Page />);
  const text = page.getByRole("textbox");
  (page.getByRole("button").element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter>4/}uno");
  await expect.element(text).toHaveValue("uno");
  await userEvent.keyboard("{Enter>3/}");
  await expect.element(text).toHaveValue("uno\n\n\n");
});
