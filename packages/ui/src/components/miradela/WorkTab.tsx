/*
 * Renders the form in which an author describes a work and ticks the scenes that go out with it.
 * No value is kept here: a field shows what is in `form` and reports an edit through `onChange` as
 * a partial WorkForm with the changed key alone. The owner has to merge that change and pass the
 * new form back, or the field will not move. The visibility decides which further settings appear,
 * and the chapter list turns ticks into a new list of ids in the same way. Submitting hands over
 * no data, since the owner holds the form already.
 */
import type { BinderNode } from "@marlevo/core";
import { Button, Checkbox, Field, Links, Select, TextArea, TextInput } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { GENRES, type WorkForm } from "./workForm";

export interface WorkTabProps {
  /**
   * Becomes the id of the form element, so a submit button outside the form can name it in its
   * `form` attribute.
   */
  readonly id: string;
  readonly form: WorkForm;
  readonly scenes: readonly BinderNode[];
  readonly onChange: (change: Partial<WorkForm>) => void;
  readonly onSubmit: () => void;
}

/**
 * The options appear in this order. Each value is also the end of a translation key, so a new one
 * needs a text such as miradela.visibilities.beta.
 */
const VISIBILITIES = ["alpha", "beta", "public", "private"] as const;

/** What is shown of the work, and to whom. */
export function WorkTab({ id, form, scenes, onChange, onSubmit }: WorkTabProps) {
  const { visibility, genre } = form;
  // A genre that is not in the list, say "Ensayo", is put in front, so that the select has an
  // option for its current value. Once another genre is chosen, the next render no longer offers
  // it.
  const genres = GENRES.includes(genre) ? GENRES : [genre, ...GENRES];
  // Alpha and beta show the NDA tick, and beta alone shows the fields of BetaCall. Hiding them
  // does not clear them in `form`, so going from beta to public and back brings up the same cap
  // and days.
  return (
    <form
      id={id}
      className="mlv-showcase"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a page in place of the
        // app.
        event.preventDefault();
        onSubmit();
      }}
    >
      <Select
        label={t("miradela.visibility")}
        value={visibility}
        options={VISIBILITIES.map((value) => ({ value, text: t(`miradela.visibilities.${value}`) }))}
        onChange={(value) => onChange({ visibility: value })}
      />
      <div className="mlv-showcase__pair">
        <Field label={t("miradela.workTitle")}>
          <TextInput own required value={form.title} onChange={(event) => onChange({ title: event.target.value })} />
        </Field>
        <Field label={t("miradela.authorName")}>
          <TextInput
            own
            required
            value={form.authorName}
            onChange={(event) => onChange({ authorName: event.target.value })}
          />
        </Field>
        <Select
          label={t("miradela.genre")}
          value={genre}
          options={genres.map((value) => ({ value, text: value }))}
          onChange={(value) => onChange({ genre: value })}
        />
        <Field label={t("miradela.series")}>
          <TextInput
            own
            placeholder={t("miradela.seriesPlaceholder")}
            value={form.series}
            onChange={(event) => onChange({ series: event.target.value })}
          />
        </Field>
      </div>
      <Field label={t("miradela.synopsis")}>
        <TextArea
          own
          placeholder={t("miradela.synopsisPlaceholder")}
          value={form.synopsis}
          onChange={(event) => onChange({ synopsis: event.target.value })}
        />
      </Field>
      {(visibility === "beta" || visibility === "alpha") && (
        <div className="mlv-showcase__under">
          {visibility === "beta" && <BetaCall form={form} onChange={onChange} />}
          <Checkbox
            label={t("miradela.requireNda")}
            checked={form.requireNda}
            onChange={(requireNda) => onChange({ requireNda })}
          />
        </div>
      )}
      <Chapters chosenIds={form.chapterIds} scenes={scenes} onChange={(chapterIds) => onChange({ chapterIds })} />
    </form>
  );
}

/**
 * Shares `form` and `onChange` with WorkTab, so its edits go straight to the owner. Clearing a
 * number field gives Number("") = 0, and `|| ""` shows that 0 as an empty field: "50" can be
 * cleared and "20" typed without a 0 in front of it.
 */
function BetaCall({ form, onChange }: Pick<WorkTabProps, "form" | "onChange">) {
  return (
    <>
      <div className="mlv-showcase__pair">
        <Field label={t("miradela.betaCap")}>
          <TextInput
            type="number"
            min={1}
            max={1000}
            value={form.betaCap || ""}
            onChange={(event) => onChange({ betaCap: Number(event.target.value) })}
          />
        </Field>
        <Field label={t("miradela.betaDays")}>
          <TextInput
            type="number"
            min={1}
            max={180}
            value={form.betaDays || ""}
            onChange={(event) => onChange({ betaDays: Number(event.target.value) })}
          />
        </Field>
      </div>
      <Checkbox
        label={t("miradela.betaAutoApprove")}
        checked={form.betaAutoApprove}
        onChange={(betaAutoApprove) => onChange({ betaAutoApprove })}
      />
    </>
  );
}

interface ChaptersProps {
  /**
   * The order carries no meaning: a tick appends its id, so ticking the third scene and then the
   * first gives [third, first]. Whoever needs the order of the book has to take it from `scenes`.
   */
  readonly chosenIds: readonly string[];
  readonly scenes: readonly BinderNode[];
  readonly onChange: (chosenIds: readonly string[]) => void;
}

/**
 * Chapters are numbered from 1 by their place in `scenes`, whether ticked or not, so a number does
 * not shift when another scene is left out.
 */
function Chapters({ chosenIds, scenes, onChange }: ChaptersProps) {
  const chosen = new Set(chosenIds);
  // Counts the scenes that are chosen, not the chosen ids, because an id may belong to a scene
  // that is gone. With ids a, b, x and scenes a, b, c the heading gets 2 of 3.
  const heading = t("miradela.chapters", {
    chosen: scenes.filter(({ id }) => chosen.has(id)).length,
    all: scenes.length,
  });
  return (
    <section aria-label={heading}>
      <div className="mlv-showcase__head">
        <h3 className="mlv-heading">{heading}</h3>
        <Links>
          <Button kind="link" onClick={() => onChange(scenes.map(({ id }) => id))}>
            {t("miradela.all")}
          </Button>
          <Button kind="link" onClick={() => onChange([])}>
            {t("miradela.none")}
          </Button>
        </Links>
      </div>
      {scenes.length === 0 ? (
        <p className="mlv-to-come">{t("miradela.noScenes")}</p>
      ) : (
        <div className="mlv-showcase__chapters">
          {scenes.map(({ id, title }, place) => (
            <Checkbox
              key={id}
              label={
                <span className="mlv-own">
                  {t("miradela.chapter", { place: place + 1, title: title || t("miradela.untitled") })}
                </span>
              }
              checked={chosen.has(id)}
              onChange={(isChosen) => onChange(isChosen ? [...chosenIds, id] : chosenIds.filter((each) => each !== id))}
            />
          ))}
        </div>
      )}
    </section>
  );
}
