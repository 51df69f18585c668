import type { Binder } from "@marlevo/core";
import { TextInput } from "@marlevo/kit";
import { type ComponentProps, useId, useState } from "react";
import { useProject } from "../../../state/useProject";

export interface SuggestingInputProps extends ComponentProps<typeof TextInput> {
  readonly suggest: (binder: Binder) => readonly string[];
}

/** A field that offers, while one types in it, what stands in the same field of other scenes. */
export function SuggestingInput({ suggest, onBlur, ...rest }: SuggestingInputProps) {
  const id = useId();
  const [hasKeyboard, setHasKeyboard] = useState(false);
  return (
    <>
      <TextInput
        autoComplete="off"
        list={id}
        {...rest}
        onFocus={() => setHasKeyboard(true)}
        onBlur={(event) => {
          setHasKeyboard(false);
          onBlur?.(event);
        }}
      />
      {hasKeyboard && <Suggestions id={id} suggest={suggest} />}
    </>
  );
}

/** Only there while they can be seen: they are looked for in the whole book, which changes with every save. */
function Suggestions({ id, suggest }: Pick<SuggestingInputProps, "suggest"> & { readonly id: string }) {
  const binder = useProject((state) => state.manifest?.binder);
  return <datalist id={id}>{binder && suggest(binder).map((text) => <option key={text} value={text} />)}</datalist>;
}
