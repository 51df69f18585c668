/*
 * Lists the entries that resemble a term about to be sent and lets the author use one, view one,
 * create a new word or cancel. It keeps no state: each button calls back to the owner, which has
 * to close the dialog by no longer rendering it. The order of the matches matters, since the first
 * gets the primary button.
 */
import type { GlossaryMatch } from "@marlevo/core";
import { Button, Dialog } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import "./GlossaryDuplicateDialog.css";

export interface GlossaryDuplicateDialogProps {
  /** As it stands in the text. */
  readonly term: string;
  /** One at least, the closest first. */
  readonly matches: readonly GlossaryMatch[];
  readonly onUse: (entryId: string) => void;
  readonly onCreate: () => void;
  readonly onView: (entryId: string) => void;
  readonly onCancel: () => void;
}

/** Asks whether a word is one that the glossary already has. The very same word cannot be sent again. */
export function GlossaryDuplicateDialog(props: GlossaryDuplicateDialogProps) {
  const { term, matches, onUse, onCreate, onView, onCancel } = props;
  // Any kind other than "similar" counts as the same word. One such match among several is enough
  // to change the title and hint and to take the create button away.
  const isKnown = matches.some(({ kind }) => kind !== "similar");
  return (
    <Dialog
      title={t(isKnown ? "glossary.duplicate.titleSame" : "glossary.duplicate.titleSimilar", { term })}
      className="mlv-alike-dialog"
      onClose={onCancel}
      actions={
        <>
          <Button onClick={onCancel}>{t("glossary.duplicate.cancel")}</Button>
          {!isKnown && <Button onClick={onCreate}>{t("glossary.duplicate.create")}</Button>}
        </>
      }
    >
      <p className="mlv-muted">{t(isKnown ? "glossary.duplicate.hintSame" : "glossary.duplicate.hintSimilar")}</p>
      <ul>
        {matches.map((match, place) => (
          <li key={match.entry.id} className="mlv-alike">
            <p className="mlv-name">{match.entry.term}</p>
            <p className="mlv-small">{reasonOf(match)}</p>
            <Button kind={place === 0 ? "primary" : "outline"} onClick={() => onUse(match.entry.id)}>
              {t("glossary.duplicate.use")}
            </Button>
            <Button kind="link" onClick={() => onView(match.entry.id)}>
              {t("glossary.duplicate.view")}
            </Button>
          </li>
        ))}
      </ul>
    </Dialog>
  );
}

/**
 * Joins up to three reasons with a dot between them; those that do not apply are false and get
 * filtered out. A match whose text differs from the entry's term was found through another of its
 * forms, so that form is named. An undefined entry matched by its own term yields two parts, as in
 * «la misma, con otras mayúsculas o tildes · sin definir».
 */
function reasonOf({ kind, matched, entry: { term, status } }: GlossaryMatch): string {
  const reasons = [
    t(`glossary.duplicate.kind.${kind}`),
    matched !== term && t("glossary.duplicate.alias", { alias: matched }),
    status === "undefined" && t("glossary.view.undefinedBadge"),
  ];
  return reasons.filter(Boolean).join(" · ");
}
