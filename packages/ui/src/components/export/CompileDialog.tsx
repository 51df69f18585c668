/*
 * Lets the author pick a book or the whole manuscript, name it and choose formats, then runs the
 * controller's `compile` and shows the files made or the failure. A single `outcome` state drives
 * this: while work goes on it disables the button and withholds the close handler, and afterwards
 * it holds the result. A second block leads to the PDF by way of a layout of the same book, and
 * hands over to the layout screen through the workspace store.
 */
import {
  BOOK_FORMAT_ORDER,
  type BookFormat,
  bookChoices,
  bookOf,
  type CompileResult,
  cutTo,
  type ExportFailure,
  formatCount,
  isDeleted,
  type ProjectManifest,
} from "@marlevo/core";
import { Button, Checkbox, Dialog, DialogBlock, Failure, Field, TextInput } from "@marlevo/kit";
import { useState } from "react";
import { type TextKey, t } from "../../i18n/t";
import { shownLayout } from "../../state/shownLayout";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { BookSelect } from "./BookSelect";
import "./CompileDialog.css";
import { MAX_BOOK_TITLE } from "./maxBookTitle";

/** Makes of one book, or of the whole manuscript, what the author hands over. */
export function CompileDialog() {
  const isOpen = useWorkspace((state) => state.compileOpen);
  const project = useProject((state) => state.manifest);
  // The body is mounted only while the dialog is open, so each opening starts with fresh state and
  // chooses the book anew from what is at hand then.
  return isOpen && project && <CompileBody project={project} />;
}

type MadeBook = CompileResult["files"][number];
/**
 * The two strings are the states without a result. `typeof outcome === "object"` sets them apart
 * from the rest, and then the key "failure" or "files" tells which of the two objects it is.
 */
type Outcome = "none" | "working" | ExportFailure | CompileResult;

function CompileBody({ project }: { readonly project: ProjectManifest }) {
  const { compile, store } = useController();
  const [manuscript, ...books] = bookChoices(project.binder);
  // An id that is not among the books, such as that of the whole manuscript, gets the project's
  // title. The cut is needed because `maxLength` on a text field limits what is typed, not a value
  // set from code.
  const titleOf = (id: string) => cutTo(books.find((book) => book.id === id)?.title ?? project.title, MAX_BOOK_TITLE);

  const [bookId, setBookId] = useState(() => {
    const { selectedId, layouts } = store.getState();
    const { mode, layoutId } = useWorkspace.getState();
    // Whoever looks at the pages means the book on them: the scene in view lies in one of its parts.
    const atHand = (mode === "layout" && shownLayout(layouts, layoutId)?.sourceNodeId) || selectedId;
    const book = atHand === null ? null : bookOf(project.binder, atHand);
    // Only a book on the list counts. With nothing at hand, or with a layout of the whole
    // manuscript on the screen, the choice falls to the whole manuscript.
    return books.find(({ id }) => id === book?.id)?.id ?? "";
  });
  const [title, setTitle] = useState(() => titleOf(bookId));
  const [author, setAuthor] = useState(project.author ?? "");
  const [formats, setFormats] = useState<Readonly<Record<BookFormat, boolean>>>({ word: true, epub: true });
  const [outcome, setOutcome] = useState<Outcome>("none");
  const isWorking = outcome === "working";
  // With both formats unticked there is nothing to make, so the button is disabled then too.
  const canCompile = !isWorking && Object.values(formats).includes(true);

  function chooseBook(id: string): void {
    setBookId(id);
    setTitle(titleOf(id));
    // A result or failure belongs to the book it came from, so it goes when another is chosen.
    // "working" is no object and stays, which keeps the button disabled until `run` has its
    // answer.
    if (typeof outcome === "object") setOutcome("none");
  }

  async function run(): Promise<void> {
    setOutcome("working");
    setOutcome((await compile({ rootId: bookId || null, title, author, ...formats })) ?? "none");
  }

  return (
    <Dialog
      title={t("compile.title")}
      hint={t("compile.intro")}
      width={680}
      closeText={t("compile.close")}
      onClose={isWorking ? undefined : () => useWorkspace.getState().setCompileOpen(false)}
    >
      <DialogBlock className="mlv-compile">
        <BookSelect label={t("compile.book")} books={books} value={bookId} onChange={chooseBook} />
        <div className="mlv-compile__pair">
          <Field label={t("compile.bookTitle")}>
            <TextInput
              own
              maxLength={MAX_BOOK_TITLE}
              value={title}
              onChange={(event) => setTitle(event.target.value)}
            />
          </Field>
          <Field label={t("compile.author")}>
            <TextInput
              own
              maxLength={MAX_BOOK_TITLE}
              placeholder={t("compile.authorPlaceholder")}
              value={author}
              onChange={(event) => setAuthor(event.target.value)}
            />
          </Field>
        </div>
        <fieldset>
          <legend className="mlv-label">{t("compile.what")}</legend>
          <div className="mlv-compile__pair">
            {BOOK_FORMAT_ORDER.map((format) => (
              <Checkbox
                key={format}
                label={<b className="mlv-heading">{t(`compile.${format}`)}</b>}
                hint={t(`compile.${format}Hint`)}
                checked={formats[format]}
                onChange={(checked) => setFormats({ ...formats, [format]: checked })}
              />
            ))}
          </div>
        </fieldset>
        <div>
          {/* The other button, which comes when the work is done, takes the keyboard back. */}
          <Button
            key={String(isWorking)}
            kind="primary"
            autoFocus={outcome !== "none"}
            disabled={!canCompile}
            onClick={() => void run()}
          >
            {t(isWorking ? "compile.working" : "compile.run")}
          </Button>
          {typeof outcome === "object" && "failure" in outcome && <Failure>{outcome.failure}</Failure>}
          <div role="status">{typeof outcome === "object" && "files" in outcome && <MadeFiles result={outcome} />}</div>
        </div>
      </DialogBlock>
      {manuscript && <PressPdf bookId={bookId || manuscript.id} ownTitle={title === titleOf(bookId) ? "" : title} />}
    </Dialog>
  );
}

/** The way to the PDF for the press, which is made from the book's pages. */
function PressPdf({ bookId, ownTitle }: { readonly bookId: string; readonly ownTitle: string }) {
  const { bring, rename } = useController().layouts;
  // A deleted layout does not count: a book that has no other is offered as one still to be laid
  // out.
  const isLaidOut = useProject(({ layouts }) => layouts.some((it) => it.sourceNodeId === bookId && !isDeleted(it)));

  async function goToPages(): Promise<void> {
    const layout = await bring(bookId);
    if (!layout) return; // the notice says why
    // `isLaidOut` is the value from the render in which the button was pressed, so it still tells
    // whether there were pages before `bring`. A layout that was there already keeps its name.
    if (!isLaidOut) void rename(layout.id, ownTitle); // the file for the press carries it
    const { setLayoutId, setPdfRequested, setMode, setCompileOpen } = useWorkspace.getState();
    setLayoutId(layout.id);
    setPdfRequested(true);
    setMode("layout");
    setCompileOpen(false);
  }

  return (
    <DialogBlock title={t("compile.pdf")}>
      <p className="mlv-muted">{t(isLaidOut ? "compile.pdfReady" : "compile.pdfNeedsLayout")}</p>
      <Button onClick={() => void goToPages()}>{t(isLaidOut ? "compile.pdfOpen" : "compile.pdfBring")}</Button>
    </DialogBlock>
  );
}

/**
 * The same `items` goes to the text as both `scenes` and `chapters`, so the text of each kind can
 * use the word that fits: two items in an EPUB are told as "2 capítulos".
 */
function MadeFiles({ result: { folder, files } }: { readonly result: CompileResult }) {
  return (
    <>
      <p>{t("compile.done", { folder })}</p>
      <ul className="mlv-small">
        {files.map(({ kind, path, items, words }) => (
          <li key={kind}>
            {t(MADE[kind], {
              path,
              scenes: formatCount(items),
              chapters: formatCount(items),
              words: formatCount(words),
            })}
          </li>
        ))}
      </ul>
    </>
  );
}

/**
 * `satisfies` turns a kind of file without a text here into a type error, while `as const` keeps
 * the keys literal for `t`.
 */
const MADE = { docx: "compile.doneWord", epub: "compile.doneEpub" } as const satisfies Record<
  MadeBook["kind"],
  TextKey
>;
