import { TextInput } from "@marlevo/kit";
import { type ComponentProps, useId, useState } from "react";
import { useShallow } from "zustand/react/shallow";
import type { ProjectState } from "../state/projectState";
import { useProject } from "../state/useProject";

export interface SuggestingInputProps extends ComponentProps<typeof TextInput> {
  readonly suggest: (state: ProjectState) => readonly string[];
}

/** A field that offers, while one types in it, what the author wrote in the same field of other things. */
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
  const texts = useProject(useShallow(suggest));
  return (
    <datalist id={id}>
      {texts.map((text) => (
        <option key={text} value={text} />
      ))}
    </datalist>
  );
}
