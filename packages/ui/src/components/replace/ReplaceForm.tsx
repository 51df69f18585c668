/*
 * Holds the fields and options of a search and, below them, what it has found so far. An edit goes
 * to setRequest with the changed key alone, and its outcome comes back through `replacer` as a new
 * request, preview or error. Preview then picks one thing to show from these: the error, the list
 * or a line about the state of the search.
 */
import { Checkbox, Field, TextInput } from "@marlevo/kit";
import { useDeferredValue } from "react";
import { t } from "../../i18n/t";
import type { ReplacerState } from "../../state/projectState";
import { useController } from "../../state/useProject";
import { FoundScenes } from "./FoundScenes";

const MAX_LENGTH = 200;

export function ReplaceForm({ replacer }: { readonly replacer: ReplacerState }) {
  const { setRequest } = useController().replacer;
  const { request, step } = replacer;
  // `text` and `option` are called as functions, not used as components. A component defined
  // inside this one would be a new type at each render, and its input would be mounted anew and
  // lose the focus after every letter.
  const text = (name: "find" | "replaceWith") => (
    <Field label={t(`replace.${name}`)}>
      <TextInput
        own
        maxLength={MAX_LENGTH}
        value={request[name]}
        onChange={(event) => setRequest({ [name]: event.target.value })}
      />
    </Field>
  );
  // An option may be absent from the request, and `?? false` keeps its checkbox controlled then.
  const option = (name: "matchCase" | "wholeWord" | "italic") => (
    <Checkbox
      label={t(`replace.${name}`)}
      checked={request[name] ?? false}
      onChange={(checked) => setRequest({ [name]: checked })}
    />
  );

  // Disabling the fieldset disables all the controls within it, the ticks of the found scenes
  // included, so the choice cannot change during a run.
  return (
    <fieldset disabled={step === "running"} className="mlv-replace__form">
      <div className="mlv-replace__texts">
        {text("find")}
        {text("replaceWith")}
      </div>
      <div className="mlv-replace__options">
        {option("matchCase")}
        {option("wholeWord")}
        {option("italic")}
        {request.italic && <p className="mlv-small">{t("replace.italicHint")}</p>}
      </div>
      <Preview replacer={replacer} />
      <p className="mlv-small">{t("replace.safety")}</p>
    </fieldset>
  );
}

function Preview({ replacer: { request, preview, excluded, error } }: { readonly replacer: ReplacerState }) {
  // A common word stands in thousands of scenes. Their list is made in the pauses, or the next letter would have to wait.
  const listed = useDeferredValue(preview);
  if (error !== null) return <p role="alert">{t("replace.failed", { message: error })}</p>;
  // `listed` trails behind `preview` while typing goes on. Until the two are the same object the
  // list is left out and "searching" is shown.
  if (preview?.scenes.length && listed === preview) return <FoundScenes preview={preview} excluded={excluded} />;
  // "none" needs a preview that came back empty; a missing one means that the search is still
  // under way.
  const state = request.find === "" ? "hint" : preview?.scenes.length === 0 ? "none" : "searching";
  return (
    <p role="status" className="mlv-to-come">
      {t(`replace.${state}`)}
    </p>
  );
}
