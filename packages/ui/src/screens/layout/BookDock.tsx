/*
 * Shows the settings that hold for a whole laid-out book and turns each edit into a change of its
 * stored record. BookDock makes one change function for the book, and the page format and master
 * parts hand it updates that map an old bundle to a new one through the layout engine. The name
 * and the removal go to the layouts store directly. The fields show what the record says, so an
 * edit is seen when the new bundle comes down as a prop.
 */
import { formatCount, type LayoutBundle, type LayoutRecord, totalWords } from "@marlevo/core";
import { Button, Checkbox, Field, leaveOnEnter, PanelSection, Select, TextInput, useDraft } from "@marlevo/kit";
import {
  applyFormatToBook,
  applyMasterToPages,
  currentMargins,
  FOLIO_POSITIONS,
  type ManuscriptSource,
  masterOptionsOf,
  PAGE_PRESETS,
  type PageSide,
  separateFrontMatter,
  setMasterOptions,
} from "@marlevo/layout-engine";
import { useMeasure } from "@marlevo/layout-ui";
import { AskingButton } from "../../components/Question";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import "./BookDock.css";
import { ChapterNames } from "./ChapterNames";

/**
 * The source is null until the text has been read; ChapterNames then has no chapters to offer. It
 * calls onWritten after writing titles into the scenes, so that the owner can read them again.
 */
interface BookDockProps {
  readonly layout: LayoutRecord;
  readonly source: ManuscriptSource | null;
  /** The scenes have another text. */
  readonly onWritten: () => void;
}

/** What holds for the whole book: its name, its format and what repeats on every page. */
export function BookDock({ layout, source, onWritten }: BookDockProps) {
  const { layouts } = useController();
  const { id, title, bundle } = layout;
  // Takes a function and not a finished bundle, so an edit builds on the bundle the store passes
  // in and not on the one this draw happened to see.
  const change = (update: (bundle: LayoutBundle) => LayoutBundle) => void layouts.update(id, update);
  return (
    <div className="mlv-book-dock">
      <section aria-label={t("layoutScreen.name")} className="mlv-panel-section">
        <TextInput
          own
          aria-label={t("layoutScreen.name")}
          maxLength={120}
          {...useDraft<HTMLInputElement>(title, (name) => void layouts.rename(id, name))}
          onKeyDown={leaveOnEnter}
        />
        <LinkedText bookId={layout.sourceNodeId} />
      </section>
      <ChapterNames layout={layout} source={source} onWritten={onWritten} />
      <PageFormat bundle={bundle} onChange={change} />
      <MasterPages bundle={bundle} onChange={change} />
      <section className="mlv-panel-section">
        <AskingButton
          question={t("layoutScreen.removeQuestion", { name: title })}
          yes={t("layoutScreen.removeYes")}
          no={t("layoutScreen.removeNo")}
          onYes={() => void layouts.remove(id)}
        >
          {t("layoutScreen.remove")}
        </AskingButton>
      </section>
    </div>
  );
}

/**
 * Names the text behind the layout and counts its words. If the id finds no node in the binder, a
 * dash stands for the name.
 */
function LinkedText({ bookId = "" }: { readonly bookId: string | undefined }) {
  // The fallback stays outside the selector: a new array made inside would differ at every call
  // and look like a change.
  const binder = useProject((state) => state.manifest?.binder) ?? [];
  const book = binder.find((node) => node.id === bookId);
  // The root of the manuscript is described with a fixed text, while any other node goes by its
  // own title.
  const name = book?.role === "manuscript" ? t("layoutScreen.wholeManuscript") : (book?.title ?? "—");
  const words = formatCount(totalWords(binder, bookId).words);
  return <p className="mlv-small mlv-muted">{t("layoutScreen.linked", { name, words })}</p>;
}

/**
 * What PageFormat and MasterPages share: the bundle to read from, and a way to send an update of
 * it.
 */
interface PartProps {
  readonly bundle: LayoutBundle;
  readonly onChange: (update: (bundle: LayoutBundle) => LayoutBundle) => void;
}

/**
 * Gives the order of the fields; each word is also the key in the margins and the end of a text
 * key.
 */
const MARGINS = ["inside", "outside", "top", "bottom"] as const;

function PageFormat({ bundle, onChange }: PartProps) {
  const { defaultPageSize: size, bleed, facingPages } = bundle.document;
  const margins = currentMargins(bundle);
  // A patch names only what was edited: a width of 140 sends { size: { width: 140 } } and says
  // nothing of the height, and a new top margin names the top alone.
  const format = (patch: Parameters<typeof applyFormatToBook>[1]) =>
    onChange((before) => applyFormatToBook(before, patch));
  return (
    <PanelSection title={t("layoutScreen.page")}>
      <Select
        label={t("layoutScreen.preset")}
        value=""
        options={[
          { value: "", text: t("layoutScreen.presetKeep") },
          ...PAGE_PRESETS.map(({ id, name }) => ({ value: id, text: name })),
        ]}
        onChange={(id) => {
          // The option to keep the format matches no preset and so changes nothing. A preset sends
          // both sides of the page and its margins in one update, but no bleed. The select's value
          // is fixed, so it works as a command and doesn't show which preset was taken last.
          const preset = PAGE_PRESETS.find((it) => it.id === id);
          if (preset) format({ size: { width: preset.width, height: preset.height }, margins: preset.margins });
        }}
      />
      <div className="mlv-book-dock__pair">
        <Measure label={t("layoutScreen.width")} mm={size.width} onChange={(width) => format({ size: { width } })} />
        <Measure
          label={t("layoutScreen.height")}
          mm={size.height}
          onChange={(height) => format({ size: { height } })}
        />
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be a grid */}
      <div role="group" aria-label={t("layoutScreen.margins")} className="mlv-book-dock__group">
        <h3 className="mlv-label">{t("layoutScreen.margins")}</h3>
        <div className="mlv-book-dock__pair">
          {MARGINS.map((edge) => (
            <Measure
              key={edge}
              label={t(`layoutScreen.margin.${edge}`)}
              mm={margins[edge]}
              onChange={(mm) => format({ margins: { [edge]: mm } })}
            />
          ))}
        </div>
      </div>
      <div className="mlv-book-dock__pair">
        <Measure label={t("layoutScreen.bleed")} mm={bleed.top} onChange={(mm) => format({ bleed: mm })} />
        <Checkbox
          label={t("layoutScreen.facing")}
          checked={facingPages}
          onChange={(facing) => format({ facingPages: facing })}
        />
      </div>
      <Checkbox
        label={t("layoutScreen.frontMatter")}
        checked={bundle.styles.separatesFrontMatter ?? false}
        onChange={(apart) => onChange((before) => separateFrontMatter(before, apart))}
      />
      <p className="mlv-small mlv-muted">{t("layoutScreen.fonts")}</p>
    </PanelSection>
  );
}

/**
 * The value is in millimetres in both directions.
 */
interface MeasureProps {
  readonly label: string;
  readonly mm: number;
  readonly onChange: (mm: number) => void;
}

/**
 * A component of its own because useMeasure is a hook: each field needs its own call, also those
 * drawn in a loop over the margins.
 */
function Measure({ label, mm, onChange }: MeasureProps) {
  return (
    <Field label={label}>
      <TextInput {...useMeasure(mm, onChange)} />
    </Field>
  );
}

/**
 * Both the options and the select's tooltip look their text up here, so a position added to
 * FOLIO_POSITIONS needs an entry too. Without the const assertion the values would widen to plain
 * strings.
 */
const FOLIO_TEXTS = {
  "bottom-center": "layoutScreen.folioBottomCenter",
  "bottom-outside": "layoutScreen.folioBottomOutside",
  "top-outside": "layoutScreen.folioTopOutside",
  none: "layoutScreen.folioNone",
} as const;

/**
 * Edits the first master of the bundle and draws nothing if there is none. The options are set for
 * each side, while the button below applies the master to the pages as a separate update.
 */
function MasterPages({ bundle, onChange }: PartProps) {
  const [master] = bundle.masters;
  if (!master) return null;
  const options = masterOptionsOf(bundle, master.id);
  // Carries one option of one side, as in { folio: { left: "none" } }, so the other side isn't
  // mentioned in the patch.
  const set = (patch: Parameters<typeof setMasterOptions>[2]) =>
    onChange((before) => setMasterOptions(before, master.id, patch));
  return (
    <PanelSection title={t("layoutScreen.masters")}>
      <p className="mlv-small mlv-muted">{t("layoutScreen.mastersHint")}</p>
      <div className="mlv-book-dock__pair">
        {(["left", "right"] as const).map((side) => (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be a grid
          <div key={side} role="group" aria-label={SIDE_NAMES[side]()} className="mlv-book-dock__group">
            <h3 className="mlv-label">{SIDE_NAMES[side]()}</h3>
            <Select
              label={t("layoutScreen.folio")}
              title={t(FOLIO_TEXTS[options.folio[side]])}
              value={options.folio[side]}
              options={FOLIO_POSITIONS.map((value) => ({ value, text: t(FOLIO_TEXTS[value]) }))}
              onChange={(folio) => set({ folio: { [side]: folio } })}
            />
            <Header text={options.header[side]} onSave={(header) => set({ header: { [side]: header } })} />
          </div>
        ))}
      </div>
      <Button onClick={() => onChange((before) => applyMasterToPages(before, null, master.id))}>
        {t("layoutScreen.applyMaster")}
      </Button>
    </PanelSection>
  );
}

/**
 * Functions, so that the text is looked up at each draw and not once when the module loads. The
 * record type demands an entry for every page side.
 */
const SIDE_NAMES: Readonly<Record<PageSide, () => string>> = {
  left: () => t("layoutScreen.masterLeft"),
  right: () => t("layoutScreen.masterRight"),
};

/**
 * Its own component so that each side has its own draft. The text goes to onSave through useDraft,
 * and Enter leaves the field.
 */
function Header({ text, onSave }: { readonly text: string; readonly onSave: (text: string) => void }) {
  return (
    <Field label={t("layoutScreen.header")}>
      <TextInput
        own
        maxLength={120}
        placeholder={t("layoutScreen.headerHint")}
        {...useDraft<HTMLInputElement>(text, onSave)}
        onKeyDown={leaveOnEnter}
      />
    </Field>
  );
}
