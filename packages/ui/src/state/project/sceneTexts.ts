import {
  type Binder,
  type DocumentRecord,
  EMPTY_DOCUMENT,
  findNode,
  isSame,
  newDocumentRecord,
  newId,
  type ReplaceResult,
  type SceneContent,
  withWords,
  wordsOfContent,
} from "@marlevo/core";
import type { TextReader } from "../projectController";
import type { SaveState } from "../projectState";
import { withConflictCopy } from "./conflictCopy";
import type { ControllerDeps } from "./controllerDeps";
import { createDelay } from "./delay";
import { isNamed, RETRY_DELAY_MS } from "./failure";
import { loadScene } from "./loadScene";
import type { ManifestSaves } from "./manifestSaves";
import type { SceneLocks } from "./sceneLocks";
import { createSerialQueue } from "./serialQueue";
import type { WordCounts } from "./wordCounts";

/** A pause this long usually ends a phrase. */
const SAVE_DELAY_MS = 800;
/**
 * Some authors type for minutes without such a pause, and a power cut must not cost them more than a second either.
 * Only in a scene as long as a book, where a save can be felt under the fingers, it comes less often.
 */
const longestBurstMs = (words: number) => Math.max(900, words / 10);

/** The text of a scene since it was shown. It knows its own revision, so it can be saved whatever scene is open by then. */
interface SceneText {
  readonly nodeId: string;
  loadKey: number;
  /** As the disk has it. */
  record: DocumentRecord;
  /** What the disk does not have yet. */
  typed: { readonly read: TextReader; readonly words: number } | null;
  state: SaveState;
  failure?: unknown;
}

interface SceneTextsDeps extends ControllerDeps {
  readonly manifest: ManifestSaves;
  readonly counts: WordCounts;
  readonly locks: SceneLocks;
  readonly nextKey: () => number;
}

/** The texts that the author writes in. What was typed leaves this place for the disk and for nowhere else. */
export function createSceneTexts(deps: SceneTextsDeps) {
  const { host, get, set, notify, tellUnsaved, tellSaved, showSaveStates, manifest, counts, locks, nextKey } = deps;
  const queue = createSerialQueue();
  const later = createDelay(() => save());
  const texts = new Map<number, SceneText>();

  function changed(loadKey: number, read: TextReader, words: number): void {
    const text = texts.get(loadKey);
    if (!text) return; // its scene has got another text
    if (loadKey === get().editing?.loadKey) {
      counts.startDay();
      if (words !== get().words) set({ words });
    }
    text.typed = { read: once(read), words };
    text.state = "pending";
    showState();
    later.start(SAVE_DELAY_MS, longestBurstMs(words));
  }

  function current(): SceneContent | null {
    const text = texts.get(get().editing?.loadKey ?? 0);
    return text ? latestOf(text) : null;
  }

  /** Tries to save all that was typed. What fails is tried again by itself. */
  function save(): Promise<void> {
    later.stop();
    return queue.run(async () => {
      for (const text of [...texts.values()]) await saveOne(text);
    });
  }

  function saveAll(): Promise<void> {
    return queue.run(() => saveTyped(() => true));
  }

  function saveScene(nodeId: string): Promise<void> {
    return queue.run(() => saveTyped((text) => text.nodeId === nodeId));
  }

  function isSaved(): boolean {
    return queue.isIdle() && [...texts.values()].every((text) => !text.typed);
  }

  /**
   * Makes a new scene. Its text is on the disk before the outline shows it, so a failure leaves nothing behind.
   * null when the project was closed before that.
   */
  function add(content: SceneContent, place: (binder: Binder, id: string) => Binder): Promise<string | null> {
    return queue.run(async () => {
      const project = get().manifest?.id;
      if (!project) return null;
      const { id } = await host.saveDocument(newDocumentRecord(newId(), content), 0);
      if (get().manifest?.id !== project) return null;
      manifest.changeBinder((binder) => withWords(place(binder, id), id, wordsOfContent(content)));
      return id;
    });
  }

  /** Puts a scene into the editor. What could not be saved of it yet comes back instead of the older text on the disk. */
  async function open(nodeId: string, isStillWanted: () => boolean): Promise<void> {
    const record = textOf(nodeId)?.typed ? null : await loadScene(host, nodeId);
    if (!isStillWanted()) return;
    const known = textOf(nodeId); // the editor that was left may have handed in a word while the disk was read
    if (known && (!record || known.typed || known.record.rev > record.rev)) show(known);
    else if (record) show(asText(record));
    const node = get().manifest?.binder.find(({ id }) => id === nodeId);
    if (record?.rev === 0 && node?.words) notify("warning", "notice.sceneGone"); // else it looks as if nobody had written in it
  }

  /**
   * Gives a scene another text, whether it is open or not. What was typed is saved before, and the editor takes no typing meanwhile.
   * `edit` gets the text of the disk and answers the new one, or null to leave it.
   */
  function rewrite(
    nodeId: string,
    edit: (record: DocumentRecord) => Promise<SceneContent | null>,
    load = loadScene,
  ): Promise<DocumentRecord | null> {
    return queue.run(() =>
      locks.whileLocked([nodeId], async () => {
        findNode(get().manifest?.binder ?? [], nodeId); // or it would be written into the project opened meanwhile
        await saveTyped((text) => text.nodeId === nodeId);
        const record = await load(host, nodeId);
        const content = await edit(record);
        if (!content) return null;
        const saved = await host.saveDocument({ ...record, content }, record.rev);
        counts.noteTexts([saved]);
        replace(saved);
        return saved;
      }),
    );
  }

  /** The same for a task in which the texts are changed on the disk. */
  function rewriteOnDisk(nodeIds: readonly string[], task: () => Promise<ReplaceResult>): Promise<ReplaceResult> {
    return queue.run(() =>
      locks.whileLocked(nodeIds, async () => {
        await saveTyped((text) => nodeIds.includes(text.nodeId));
        const result = await task();
        const records: DocumentRecord[] = [];
        for (const { nodeId } of result.changed) records.push(await loadScene(host, nodeId));
        counts.noteTexts(records);
        records.forEach(replace);
        return result;
      }),
    );
  }

  function reset(): void {
    later.stop();
    texts.clear();
    showState();
  }

  return { changed, current, save, saveScene, saveAll, isSaved, open, add, rewrite, rewriteOnDisk, reset };

  async function saveTyped(isMeant: (text: SceneText) => boolean): Promise<void> {
    const failures: unknown[] = [];
    for (const text of [...texts.values()].filter(isMeant)) {
      do await saveOne(text);
      while (text.state === "pending"); // the author went on writing
      if (text.state === "error") failures.push(text.failure);
    }
    if (failures.length > 0) throw failures[0];
  }

  async function saveOne(text: SceneText): Promise<void> {
    const { typed, record } = text;
    if (!typed) return;
    text.state = "saving";
    showState();
    try {
      const content = typed.read();
      const saved = await host.saveDocument({ ...record, content }, record.rev);
      text.record = { ...saved, content };
      text.state = text.typed === typed ? "saved" : "pending";
      if (text.typed === typed) text.typed = null;
      counts.noteTexts([{ nodeId: text.nodeId, content, words: typed.words }]);
      showSaved(text);
    } catch (error) {
      if (isNamed(error, "RevisionConflictError")) await resolveConflict(text).catch((next) => putOff(text, next));
      else putOff(text, error);
    }
  }

  function putOff(text: SceneText, failure: unknown): void {
    text.state = "error";
    text.failure = failure;
    showState();
    tellUnsaved("texts");
    later.start(RETRY_DELAY_MS);
  }

  /** The scene was written elsewhere since it was read. That version stays, and what was typed here becomes a scene beside it. */
  async function resolveConflict(text: SceneText): Promise<void> {
    const onDisk = await loadScene(host, text.nodeId);
    if (onDisk.rev === 0 || isSame(onDisk.content, latestOf(text))) {
      text.record = { ...text.record, rev: onDisk.rev };
      return saveOne(text);
    }
    await locks.whileLocked([text.nodeId], async () => {
      let copy = newDocumentRecord(newId(), EMPTY_DOCUMENT);
      let kept: SceneText["typed"];
      do {
        kept = text.typed;
        copy = await host.saveDocument({ ...copy, content: latestOf(text) }, copy.rev);
      } while (kept !== text.typed);
      manifest.changeBinder((binder) => withConflictCopy(binder, text.nodeId, copy));
      text.typed = null;
      text.state = "saved";
      replace(onDisk);
      if (!hasFailed()) tellSaved("texts");
      notify("warning", "notice.conflict");
    });
  }

  /** What was typed into the text before goes with it. */
  function replace(record: DocumentRecord): void {
    if (get().editing?.nodeId === record.nodeId) show(asText(record));
    else forget((text) => text.nodeId === record.nodeId);
    showState();
  }

  function show(text: SceneText): void {
    const { nodeId, record, typed } = text;
    const left = get().editing?.loadKey; // its editor may hand something in as it goes
    forget((other) => other.nodeId === nodeId || (other.state === "saved" && other.loadKey !== left));
    const loadKey = nextKey();
    text.loadKey = loadKey;
    texts.set(loadKey, text);
    set({
      editing: { nodeId, record, loadKey, isLocked: locks.isLocked(nodeId) },
      words: typed?.words ?? wordsOfContent(record.content),
    });
    showState();
  }

  function forget(isMeant: (text: SceneText) => boolean): void {
    for (const [key, text] of texts) if (isMeant(text)) texts.delete(key);
  }

  function textOf(nodeId: string): SceneText | undefined {
    return [...texts.values()].find((text) => text.nodeId === nodeId);
  }

  function showSaved({ loadKey, record: { rev, updatedAt } }: SceneText): void {
    const { editing } = get();
    if (editing?.loadKey === loadKey) set({ editing: { ...editing, record: { ...editing.record, rev, updatedAt } } });
    set({ lastSavedAt: updatedAt });
    showState();
    if (!hasFailed()) tellSaved("texts");
  }

  function hasFailed(): boolean {
    return [...texts.values()].some((text) => text.state === "error");
  }

  function showState(): void {
    showSaveStates(
      "texts",
      [...texts.values()].map((text) => text.state),
    );
  }
}

export type SceneTexts = ReturnType<typeof createSceneTexts>;

function asText(record: DocumentRecord): SceneText {
  return { nodeId: record.nodeId, loadKey: 0, record, typed: null, state: "saved" };
}

function latestOf({ typed, record }: SceneText): SceneContent {
  return typed ? typed.read() : record.content;
}

function once(read: TextReader): TextReader {
  let content: SceneContent | undefined;
  return () => {
    content ??= read();
    return content;
  };
}
