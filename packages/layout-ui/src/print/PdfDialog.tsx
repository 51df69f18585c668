/*
 * Lets the author choose pages and print options, runs the export and shows how it goes. The scope
 * and the typed pages become one range through pdfRange, and the page count, the cut-off warning
 * and the export all use that same range. `run` moves `outcome` from "none" to "working" and on to
 * a result, a failure or "none" again; this decides whether the dialog can close, which buttons
 * work and what the status says. PressFields keeps no state and hands back a whole new set of
 * options with each change.
 */
import {
  clamp,
  type Exported,
  type ExportFailure,
  type PdfExportResult,
  type PdfProgress,
  type PrintOptions,
  reasonOf,
} from "@marlevo/core";
import { Button, Checkbox, Dialog, Failure, Field, Radio, Select } from "@marlevo/kit";
import { useState } from "react";
import { NumberInput } from "../fields/NumberInput";
import "./PdfDialog.css";
import { type PageRange, type PdfScope, pdfRange } from "./pdfRange";

/** Pages are counted from 1 in texts. */
export interface PdfLabels extends Readonly<Record<PdfText, string>> {
  /**
   * The dialog adds the 1 before it calls: an `active` of 15 arrives here as 16.
   */
  page(page: number): string;
  chapter(from: number, to: number): string;
  book(count: number): string;
  pages(count: number): string;
  /**
   * Gets only the pages within the chosen range, already counted from 1.
   */
  cutOff(pages: readonly number[]): string;
  untitled(chapters: readonly string[]): string;
  fontsMissing(names: readonly string[]): string;
  boldMissing(fonts: readonly string[]): string;
  progress(progress: PdfProgress): string;
  done(result: PdfExportResult): string;
}

// biome-ignore format: a word list reads better in rows
type PdfText =
  | "title" | "intro" | "range" | "from" | "to" | "exportButton" | "busy" | "close"
  | "print" | "printHint" | "bleed" | "imagePpi" | "noReduce" | "marks" | "blackText" | "grayscale";

/**
 * Page numbers come in counted from 0, and the range handed to onExport is counted so too. A
 * failure may come back as a value or be thrown; the dialog shows both alike.
 */
export interface PdfDialogProps {
  readonly count: number;
  /** The page at which the author is, from 0. */
  readonly active: number;
  /** Where chapters begin, in their order, from 0. */
  readonly titlePages: readonly number[];
  readonly labels: PdfLabels;
  /** The title in the print file. */
  readonly documentTitle: string;
  /**
   * Read once, when the dialog mounts, and kept between 0 and MAX_BLEED_MM; a later change of this
   * prop has no effect.
   */
  readonly defaultBleedMm?: number;
  /**
   * Also read only at mounting. Left out, the dialog starts with the chapter, or with the page if
   * the book has no chapters.
   */
  readonly initialScope?: PdfScope | undefined;
  /** Those with a frame that holds more text than it shows, from 0. */
  readonly cutOffPages?: readonly number[];
  /** Those whose title stands in the outline alone. */
  readonly untitledChapters?: readonly string[];
  /** What the book is written in and this computer doesn't have. */
  readonly missingFonts?: readonly string[];
  /** In which bold text is drawn by the engine. */
  readonly fontsWithoutBold?: readonly string[];
  /** Whether the pages stand still. */
  readonly isReady?: boolean;
  /** Without print options it is a file to read and to share. */
  readonly onExport: (
    range: PageRange,
    print: PrintOptions | null,
    onProgress: (progress: PdfProgress) => void,
  ) => Promise<Exported<PdfExportResult>>;
  /**
   * Held back while an export runs: the dialog then gets no onClose and the close button is
   * disabled.
   */
  readonly onClose: () => void;
}

/**
 * Limits the field, the default and the value sent, so a default of 12 starts as 10.
 */
const MAX_BLEED_MM = 10;
/**
 * PressFields adds a further choice with the value 0, for pictures that are not reduced.
 */
const RESOLUTIONS = [150, 300, 600];

/** Which pages of the book go into a PDF, and what a press wants of it. */
export function PdfDialog(props: PdfDialogProps) {
  const {
    count,
    active,
    titlePages,
    labels,
    documentTitle,
    defaultBleedMm = 5,
    cutOffPages = [],
    untitledChapters = [],
    missingFonts = [],
    fontsWithoutBold = [],
    isReady = true,
    onExport,
    onClose,
  } = props;
  const hasChapters = titlePages.length > 0;
  const [scope, setScope] = useState<PdfScope>(props.initialScope ?? (hasChapters ? "chapter" : "page"));
  // Counted from 1, as the author types them, and in either order; pdfRange turns 9 and 4 into 3
  // to 8.
  const [typed, setTyped] = useState({ from: 1, to: count });
  // The press options live apart from this tick, so they are still there when it is set again.
  const [isForPress, setIsForPress] = useState(true);
  const [press, setPress] = useState<PressOptions>({
    bleedMm: clamp(defaultBleedMm, 0, MAX_BLEED_MM),
    marks: false,
    blackText: true,
    grayscale: false,
    imagePpi: 300,
  });
  // Two plain words and two kinds of object: check for an object first, then for "path" or
  // "failure", because `in` throws on a string.
  const [outcome, setOutcome] = useState<"none" | "working" | PdfExportResult | ExportFailure>("none");
  const isWorking = outcome === "working";
  const [progress, setProgress] = useState<PdfProgress | null>(null);

  const rangeOf = (of: PdfScope) => pdfRange(of, { count, active, titlePages, ...typed });
  const range = rangeOf(scope);
  // Worked out whatever the scope is, because the chapter's radio button names its pages even when
  // it isn't chosen.
  const chapter = rangeOf("chapter");
  // Compare first, then add 1, since both sides count from 0: a range of 3 to 8 keeps 7 out of 2,
  // 7 and 40 and shows 8.
  const cutOff = cutOffPages.filter((page) => range.from <= page && page <= range.to).map((page) => page + 1);
  // Without chapters the row is left out altogether, so the author can't pick a scope that has
  // nothing to stand for.
  const scopes: readonly (readonly [PdfScope, string])[] = [
    ["page", labels.page(active + 1)],
    ...(hasChapters ? [["chapter", labels.chapter(chapter.from + 1, chapter.to + 1)] as const] : []),
    ["range", labels.range],
    ["book", labels.book(count)],
  ];

  // Errors from the export end up in `outcome`, so the button can call this without waiting for
  // it. Setting "working" first disables that button, which keeps a second export from starting
  // beside the first.
  async function run(): Promise<void> {
    setOutcome("working");
    setProgress(null);
    // The bleed is brought within its limits once more, whatever the field has let through;
    // language and title are added here because the author doesn't choose them.
    const print = { ...press, bleedMm: clamp(press.bleedMm, 0, MAX_BLEED_MM), lang: "es-ES", title: documentTitle };
    // Null stands for an end with neither a file nor a failure, and leads back to "none".
    let result: Exported<PdfExportResult> = null;
    try {
      result = await onExport(range, isForPress ? print : null, setProgress);
    } catch (error) {
      // Takes the shape of a returned failure, so both appear in the same place.
      result = { failure: reasonOf(error) };
    }
    // Reached after success and after an error; without it the dialog would stay locked in its
    // working state.
    setOutcome(result ?? "none");
  }

  // autoFocus acts only when an element mounts. At the start `outcome` is "none" and the checked
  // radio button takes the focus. Later the key changes with `isWorking`, so React mounts a new
  // export button, which can take the focus that the disabled one couldn't hold.
  return (
    <Dialog
      title={labels.title}
      hint={labels.intro}
      onClose={isWorking ? undefined : onClose}
      actions={
        <>
          {typeof outcome === "object" && "failure" in outcome && <Failure>{outcome.failure}</Failure>}
          <p role="status">
            {outcome === "working" && progress && labels.progress(progress)}
            {typeof outcome === "object" && "path" in outcome && labels.done(outcome)}
          </p>
          <Button disabled={isWorking} onClick={onClose}>
            {labels.close}
          </Button>
          {/* The other button, which comes when the work is done, takes the keyboard back. */}
          <Button
            key={String(isWorking)}
            kind="primary"
            autoFocus={outcome !== "none"}
            disabled={isWorking || !isReady}
            onClick={() => void run()}
          >
            {isWorking ? labels.busy : labels.exportButton}
          </Button>
        </>
      }
    >
      <div>
        {scopes.map(([value, label]) => (
          <div key={value}>
            <Radio
              name="pdf-scope"
              label={label}
              autoFocus={value === scope}
              checked={value === scope}
              onChange={() => setScope(value)}
            />
            {value === "range" && scope === "range" && (
              <div className="mlv-pdf__under mlv-pdf__pair">
                {(["from", "to"] as const).map((edge) => (
                  <Field key={edge} label={labels[edge]}>
                    <NumberInput
                      value={typed[edge]}
                      min={1}
                      max={count}
                      onChange={(page) => page !== undefined && setTyped({ ...typed, [edge]: page })}
                    />
                  </Field>
                ))}
              </div>
            )}
          </div>
        ))}
        <p className="mlv-muted mlv-pdf__count">{labels.pages(range.to - range.from + 1)}</p>
        {cutOff.length > 0 && <p className="mlv-pdf__warning">{labels.cutOff(cutOff)}</p>}
        {untitledChapters.length > 0 && <p className="mlv-pdf__warning">{labels.untitled(untitledChapters)}</p>}
        {missingFonts.length > 0 && <p className="mlv-pdf__warning">{labels.fontsMissing(missingFonts)}</p>}
      </div>
      <div>
        <Checkbox label={labels.print} checked={isForPress} onChange={setIsForPress} />
        {isForPress && <PressFields labels={labels} press={press} onChange={setPress} />}
        {isForPress && fontsWithoutBold.length > 0 && (
          <p className="mlv-pdf__warning">{labels.boldMissing(fontsWithoutBold)}</p>
        )}
      </div>
    </Dialog>
  );
}

/**
 * What PressFields edits: each option has a value from the start, and the two left out are added
 * in `run`.
 */
type PressOptions = Required<Omit<PrintOptions, "lang" | "title">>;

interface PressFieldsProps {
  readonly labels: PdfLabels;
  readonly press: PressOptions;
  /**
   * Expects the complete options, not just the changed one, because the dialog puts them straight
   * into its state.
   */
  readonly onChange: (press: PressOptions) => void;
}

/**
 * Each change copies `press` and replaces one option. A bleed field without a number reports
 * undefined, which is ignored, so the last bleed stays in force.
 */
function PressFields({ labels, press, onChange }: PressFieldsProps) {
  return (
    <div className="mlv-pdf__under">
      <p className="mlv-small">{labels.printHint}</p>
      <div className="mlv-pdf__pair">
        <Field label={labels.bleed}>
          <NumberInput
            value={press.bleedMm}
            min={0}
            max={MAX_BLEED_MM}
            step={0.5}
            onChange={(bleedMm) => bleedMm !== undefined && onChange({ ...press, bleedMm })}
          />
        </Field>
        <Select
          label={labels.imagePpi}
          value={press.imagePpi}
          options={[
            ...RESOLUTIONS.map((value) => ({ value, text: String(value) })),
            { value: 0, text: labels.noReduce },
          ]}
          onChange={(imagePpi) => onChange({ ...press, imagePpi })}
        />
      </div>
      <div className="mlv-pdf__ticks">
        {(["marks", "blackText", "grayscale"] as const).map((option) => (
          <Checkbox
            key={option}
            label={labels[option]}
            checked={press[option]}
            onChange={(checked) => onChange({ ...press, [option]: checked })}
          />
        ))}
      </div>
    </div>
  );
}
