import { type ComponentProps, useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { lookAway, show } from "../../testing/show";
import { TextInput } from "../base/TextInput";
import { useDraft } from "../useDraft";
import { useSteadyKeyboard } from "./useSteadyKeyboard";

const left: string[] = [];

function Boxes() {
  useSteadyKeyboard();
  return (
    <>
      <Box name="Nombre" onFocus={({ currentTarget }) => currentTarget.select()} />
      <Box name="Meta" within="whole" />
    </>
  );
}

interface BoxProps extends ComponentProps<"input"> {
  readonly name: string;
  readonly within?: "whole";
}

function Box({ name, within, ...rest }: BoxProps) {
  const [stored, store] = useState("");
  const draft = useDraft<HTMLInputElement>(stored, store, within);
  return (
    <>
      <TextInput
        aria-label={name}
        {...rest}
        {...draft}
        onBlur={() => {
          draft.onBlur();
          left.push(name);
        }}
      />
      <output aria-label={`${name} en el disco`}>{stored}</output>
    </>
  );
}

test.each([
  ["a text", "Nombre", "La llegada", " de noche"],
  ["a number, of which half is another one,", "Meta", "", "500"],
])("%s is written on after a look into another window", async (_what, name, saved, rest) => {
  left.length = 0;
  show(<Boxes />);
  const box = page.getByLabelText(name, { exact: true });
  const onDisk = page.getByLabelText(`${name} en el disco`);
  await box.click();
  await userEvent.keyboard(saved || "1");
  await lookAway();
  expect(left).toEqual([]);
  await expect.element(onDisk).toHaveTextContent(saved);
  await userEvent.keyboard(`${rest}{Tab}`);
  expect(left).toEqual([name]);
  await expect.element(onDisk).toHaveTextContent((saved || "1") + rest);
});

test("a box is left when something else has taken the keyboard meanwhile", async () => {
  left.length = 0;
  show(<Boxes />);
  await page.getByLabelText("Nombre", { exact: true }).click();
  await lookAway(() => document.querySelector<HTMLElement>("[aria-label=Meta]")?.focus());
  expect(left).toEqual(["Nombre"]);
  await userEvent.keyboard("1500");
  await expect.element(page.getByLabelText("Meta", { exact: true })).toHaveValue("1500");
});
