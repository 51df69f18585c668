/*
 * Draws the head of a ficha's sheet: its picture, its name, its summary and the link that shows
 * the ficha as plain text. The two text fields keep what is typed in drafts, one passing it to
 * rename and the other to the synopsis shared with the rest of the screen. The view itself is
 * switched in the workspace store.
 */
import { type BinderNode, cleanLine, MAX_SYNOPSIS, MAX_TITLE } from "@marlevo/core";
import { Button, leaveOnEnter, useDraft } from "@marlevo/kit";
import { FichaImageButton } from "../../../components/images/FichaImageButton";
import { FichaPicture } from "../../../components/images/FichaPicture";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { useSynopsis } from "../../../state/useSynopsis";
import { useWorkspace } from "../../../state/workspace";
import { requestWriteFocus } from "../../../state/writeFocus";

interface OfFicha {
  readonly node: BinderNode;
}

/** Who or what the ficha is about. */
export function SheetHead({ node }: OfFicha) {
  // Read once without subscribing, so changes in the workspace do not render the head again.
  const { setSheetView } = useWorkspace.getState();

  function showAsText(): void {
    // The focus is asked for before the switch, so that the request already stands when the text
    // opens and the author can type on.
    requestWriteFocus();
    setSheetView(false);
  }

  return (
    <header className="mlv-sheet__head">
      <Portrait node={node} />
      <div>
        <NameField node={node} />
        <TaglineField node={node} />
        <Button kind="link" onClick={showAsText}>
          {t("sheet.asText")}
        </Button>
      </div>
    </header>
  );
}

function Portrait({ node }: OfFicha) {
  return (
    <div>
      <div className="mlv-sheet__portrait">
        <FichaPicture node={node} />
      </div>
      <FichaImageButton kind="quiet" node={node} />
    </div>
  );
}

function NameField({ node: { id, title } }: OfFicha) {
  const { rename } = useController();
  // The draft holds the line as typed and rename gets the cleaned one: "  Inés Arrieta " becomes
  // "Inés Arrieta".
  const draft = useDraft<HTMLTextAreaElement>(title, (typed) => rename(id, cleanLine(typed)));
  return (
    <textarea
      rows={1}
      className="mlv-sheet__line mlv-title"
      aria-label={t("sheet.name")}
      maxLength={MAX_TITLE}
      onKeyDown={leaveOnEnter}
      {...draft}
    />
  );
}

/** The same text as the synopsis beside it, so its paragraphs stay. */
function TaglineField({ node }: OfFicha) {
  const draft = useSynopsis(node);
  return (
    <textarea
      rows={1}
      className="mlv-sheet__line mlv-sheet__tagline"
      aria-label={t("sheet.tagline")}
      placeholder={t("sheet.taglineHint")}
      maxLength={MAX_SYNOPSIS}
      onKeyDown={leaveOnEnter}
      {...draft}
    />
  );
}
