import {
  type Binder,
  type BinderNode,
  blockBefore,
  changedBlocks,
  type DocumentRecord,
  EMPTY_DOCUMENT,
  findNode,
  isElsewhere,
  isSame,
  markDeleted,
  missingBlocks,
  newDocumentRecord,
  newId,
  type SceneContent,
  takeCaret,
  typedSince,
  type UnsavedText,
  type UnsavedWork,
  withJoined,
  withTyped,
  withWords,
  wordsOfContent,
} from "@marlevo/core";
import type { CaretMemory } from "../caretMemory";
import type { CaretReader, EarlyText, TextReader } from "../projectController";
import { letterIsWhole } from "../writeFocus";
import type { ControllerDeps } from "./controllerDeps";
import { createDelay } from "./delay";
import { isNamed, LATE_SAVE_MS, RETRY_DELAY_MS, slowDisk } from "./failure";
import { loadScene } from "./loadScene";
import type { ManifestSaves } from "./manifestSaves";
import type { createMovedMarkers } from "./movedMarkers";
import { createSceneConflicts } from "./sceneConflicts";
import type { SceneLocks } from "./sceneLocks";
import { asText, earlyParagraph, latestOf, once, type ScenesChange, type SceneText, type Typed } from "./sceneText";
import { createSerialQueue } from "./serialQueue";
import type { WordCounts } from "./wordCounts";

/** A pause this long usually ends a phrase. */
const SAVE_DELAY_MS = 800;
/** Some authors type for minutes without such a pause, and a power cut must not cost them more than a second either. */
const LONGEST_BURST_MS = 900;
/** A window that breaks down takes no more than what was typed in this time. */
const TELL_DELAY_MS = 200;
/** A disk that does not say by then what it holds is not waited for: nothing new is known, and nothing lost. */
const LOOK_PATIENCE_MS = 3000;

interface SceneTextsDeps extends ControllerDeps {
  readonly manifest: ManifestSaves;
  readonly counts: WordCounts;
  readonly locks: SceneLocks;
  readonly carets: CaretMemory;
  readonly nextKey: () => number;
  /** Told the text of each save. */
  readonly followMarkers: ReturnType<typeof createMovedMarkers>;
}

/**
 * The texts that the author writes in. What was typed leaves this place for the disk and for nowhere else, unless the disk
 * refuses it: then it also lies where a power cut can't take it.
 */
export function createSceneTexts(deps: SceneTextsDeps) {
  const { host, get, set, notify, tellUnsaved, tellSaved, showSaveStates } = deps;
  const { manifest, counts, locks, carets, nextKey } = deps;
  const queue = createSerialQueue();
  const later = createDelay(() => save());
  const telling = createDelay(() => {
    tellTyped();
    if (get().loading !== "done") keepUnsaved(); // with what is typed meanwhile
  });
  const late = createDelay(() => {
    isLate = true;
    keepUnsaved();
    showState();
    if (!hasFailed()) tellUnsaved("texts", slowDisk()); // else the author knows the reason already
  });
  let isLate = false;
  const conflicts = createSceneConflicts(deps, manifest);
  const texts = new Map<number, SceneText>();
  /** The key of the text that was typed in last. */
  let lastTyped = 0;
  /** What is being typed for a scene that is still being read. Its field alone has it. */
  let inField: () => UnsavedText | null = () => null;

  function changed(loadKey: number, read: TextReader, words: number, readCaret?: CaretReader): void {
    const text = texts.get(loadKey);
    if (!text) return; // its scene has got another text
    if (loadKey === get().editing?.loadKey) {
      counts.startDay();
      if (words !== get().words) set({ words });
      manifest.keepInOutline(text.nodeId);
    }
    text.typed = { read: once(read), words, readCaret, at: Date.now() };
    text.state = "pending";
    lastTyped = loadKey;
    showState();
    later.start(SAVE_DELAY_MS, LONGEST_BURST_MS);
    telling.start(TELL_DELAY_MS, TELL_DELAY_MS);
  }

  function addEarly(nodeId: string, early: EarlyText): void {
    takeEarly(nodeId, early);
    keepUnsaved();
    later.start(0);
  }

  function takeEarly(nodeId: string, early: EarlyText): void {
    const text = textOf(nodeId) ?? keep({ ...asText(newDocumentRecord(nodeId, EMPTY_DOCUMENT)), early: [] });
    if (text.early) text.early = [...text.early, early];
    putInto(text, text.early ? earlyParagraph(early.alone, Number.POSITIVE_INFINITY) : early);
  }

  function earlyChanged(nodeId: string, read: () => EarlyText | null): void {
    const record = newDocumentRecord(nodeId, EMPTY_DOCUMENT);
    inField = () => {
      const early = read();
      return early && { record, written: early.alone, behind: early.block };
    };
    telling.start(TELL_DELAY_MS, TELL_DELAY_MS);
  }

  /** The disk gives a scene. Something may have been typed for it before. */
  function putEarlyInto(record: DocumentRecord): void {
    const text = textOf(record.nodeId);
    const early = text?.early;
    if (!text || !early) return;
    text.record = record;
    text.typed = null;
    text.early = undefined;
    for (const each of early) putInto(text, each);
  }

  function putInto(text: SceneText, early: EarlyText): void {
    const { content, caret } = early.putInto(latestOf(text));
    text.typed = { read: () => content, words: wordsOfContent(content), at: Date.now() };
    text.state = "pending";
    showState();
    if (text.early) return; // its place is known once the scene is read
    if (caret) carets.move(text.nodeId, caret);
    set({ rewritten: { nodeId: text.nodeId, content } });
    if (text.loadKey === get().editing?.loadKey) show(text);
  }

  /** Also of a scene that was left since: what was told of it before would pass for its last words. */
  function tellTyped(): void {
    const open = texts.get(get().editing?.loadKey ?? 0);
    const { nodeId, record, typed } = (open?.typed ? open : texts.get(lastTyped)) ?? {};
    if (!nodeId || !record || !typed) return;
    const change = changedBlocks(record.content, typed.read(), isSame);
    const caret = typed.readCaret?.() ?? { block: 0, offset: 0 };
    const { rev, updatedAt } = record;
    void host.keepTyped({ nodeId, ...caret, at: typed.at }, change, { rev, updatedAt }).catch(() => {}); // its save is what counts
  }

  /** With what was typed last. null for one that only the disk has. */
  function current(nodeId = get().editing?.nodeId ?? ""): SceneContent | null {
    const text = textOf(nodeId);
    return text && !text.early ? latestOf(text) : null;
  }

  /** Tries to save all that was typed. What fails is tried again by itself. */
  function save(): Promise<void> {
    later.stop();
    return queue.run(async () => {
      for (const text of [...texts.values()]) await saveOne(text);
    });
  }

  /**
   * Another program may have removed the open scene's file, or put another one in its place, while nobody typed. What then
   * stands only on the screen is written again, or kept beside the other text.
   */
  async function lookAtDisk(): Promise<void> {
    const text = texts.get(get().editing?.loadKey ?? 0);
    if (!text) return;
    text.isLookedAt = true;
    await queue.run(() => compare(text)).catch(() => {}); // the next look tries again
    text.isLookedAt = false;
  }

  /** A sync brought a later version of the scene. Unlike what `lookAtDisk` meets, it was written on top of the one shown here. */
  async function takeIn(nodeId: string): Promise<void> {
    await queue.run(async () => {
      const text = textOf(nodeId);
      if (text ? text.typed : !isAwaited(nodeId)) return;
      const onDisk = await loadScene(host, nodeId);
      await letterIsWhole();
      const isShown = !text?.typed && textOf(nodeId) === text; // else its save will tell
      if (isShown && onDisk.rev > (text?.record.rev ?? 0)) replace(onDisk);
    });
  }

  function saveAll(): Promise<void> {
    return queue.run(async () => {
      do await saveTyped(() => true);
      while ([...texts.values()].some(({ state }) => state === "pending")); // the author went on writing
    });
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

  function unsavedScenes(): ReadonlySet<string> {
    return new Set([...texts.values()].flatMap(({ nodeId, typed }) => (typed ? nodeId : [])));
  }

  /**
   * Puts a scene into the editor. What could not be saved of it yet comes back instead of the older text on the disk.
   * Not when it was written on, but not on this computer: the first word here would stand against all of that text.
   */
  async function open(
    nodeId: string,
    isStillWanted: () => boolean,
    isBegunAnew: boolean,
    load = loadScene,
  ): Promise<"done" | "elsewhere" | "outdated"> {
    const text = textOf(nodeId);
    const record = text?.typed && !text.early ? null : await load(host, nodeId);
    await letterIsWhole(); // it may have been begun in the field for what is typed before the scene is here
    if (!isStillWanted()) return "done";
    const known = textOf(nodeId); // the editor that was left may have handed in a word while the disk was read
    if (record) putEarlyInto(record);
    if (known && (!record || known.typed || known.isLookedAt || known.record.rev > record.rev)) show(known);
    else if (record) {
      const node = get().manifest?.binder.find(({ id }) => id === nodeId);
      if (node && isElsewhere(node, record.rev) && !isBegunAnew) {
        inField = () => null; // as the field does: it would stand against that text
        keepUnsaved();
        return record.rev === 0 ? "elsewhere" : "outdated";
      }
      show(asText(record));
      if (record.rev > 0) counts.noteTexts([{ ...record, words: get().words }]); // a crash may have taken the last count
    }
    return "done";
  }

  /** Its text here is not the last, and nobody is writing in it. */
  function lacksLatest(node: BinderNode): boolean {
    const text = textOf(node.id);
    return text !== undefined && !text.typed && isElsewhere(node, text.record.rev);
  }

  /**
   * The one way to give scenes another text, whether they are open or not. It takes the ids of all that are read, written or
   * thrown away, and `edit` gets their texts; null leaves them as they are. Nobody stops typing for it: what the author writes
   * until the end goes along, and so does the caret, to wherever its paragraph is by then.
   */
  function changeScenes(
    nodeIds: readonly string[],
    edit: (records: readonly DocumentRecord[]) => Promise<ScenesChange | null>,
    load = loadScene,
  ): Promise<readonly DocumentRecord[] | null> {
    // What is typed from now on goes along and is saved there. Saved before, it would also stand in a scene that is thrown away.
    const unsaved = new Set([...texts.values()].filter(({ nodeId, typed }) => typed && nodeIds.includes(nodeId)));
    return queue.run(async () => {
      const binder = get().manifest?.binder ?? [];
      for (const id of nodeIds) findNode(binder, id); // or it would be written into the project opened meanwhile
      await saveTyped((text) => unsaved.has(text));
      const records = await Promise.all(nodeIds.map((id) => load(host, id)));
      const change = await edit(records);
      if (!change) return null;
      const saved = await saveChanged(records, change);
      await letterIsWhole();
      // Nothing waits from here on: no key press may come in between.
      for (const record of saved) putEarlyInto(record);
      if (change.outline) manifest.changeBinder(change.outline);
      counts.noteTexts(saved);
      takeAlong(records, saved, change);
      return saved;
    });
  }

  /** The same for one scene. */
  async function rewrite(
    nodeId: string,
    edit: (record: DocumentRecord) => Promise<SceneContent | null>,
    load = loadScene,
  ): Promise<DocumentRecord | null> {
    async function editOne([record]: readonly DocumentRecord[]): Promise<ScenesChange | null> {
      const content = record && (await edit(record));
      return content ? { texts: new Map([[nodeId, content]]) } : null;
    }
    return (await changeScenes([nodeId], editOne, load))?.[0] ?? null;
  }

  /** What the disk refused until the last session ended. It is saved as if the author had just written it. */
  function takeUp(unsaved: UnsavedWork): void {
    for (const { record, written, behind } of unsaved.texts) {
      const typed = typedAlready(written);
      if (behind === undefined) keep({ ...asText(record), shownAt: record.updatedAt, typed, state: "error" });
      else takeEarly(record.nodeId, earlyParagraph(written, behind));
    }
    void save();
  }

  function reset(): void {
    later.stop();
    telling.stop();
    arrived();
    conflicts.reset();
    texts.clear();
    showState();
  }

  return {
    changed,
    addEarly,
    earlyChanged,
    current,
    save,
    lookAtDisk,
    takeIn,
    lacksLatest,
    saveScene,
    saveAll,
    isSaved,
    unsavedScenes,
    open,
    add,
    changeScenes,
    rewrite,
    takeUp,
    reset,
  };

  async function saveTyped(isMeant: (text: SceneText) => boolean): Promise<void> {
    const failures: unknown[] = [];
    for (const text of [...texts.values()].filter(isMeant)) {
      await saveOne(text);
      if (text.state === "error") failures.push(text.failure);
    }
    if (failures.length > 0) throw failures[0];
  }

  async function saveChanged(records: readonly DocumentRecord[], change: ScenesChange): Promise<DocumentRecord[]> {
    const saved: DocumentRecord[] = [];
    const known = (id: string) => records.find(({ nodeId }) => nodeId === id);
    try {
      for (const [id, content] of change.texts) {
        const record = withJoined(known(id) ?? newDocumentRecord(id, EMPTY_DOCUMENT), change.joined ?? []);
        saved.push(content ? await host.saveDocument({ ...record, content }, record.rev) : await loadScene(host, id));
      }
      return saved;
    } catch (error) {
      const [refused = ""] = [...change.texts.keys()].slice(saved.length);
      // The disk may have that one, too, although it told of a failure.
      const taken = known(refused) ? null : await loadScene(host, refused).catch(() => null);
      const made = [...saved.filter(({ nodeId }) => !known(nodeId)), ...(taken?.rev ? [taken] : [])];
      if (made.length > 0) await dropMade(made, (text) => known(text.nodeId) !== undefined);
      throw error;
    }
  }

  /**
   * New scenes whose text the old ones still have on the screen. The disk may have another one of those although it told of a
   * failure, or take nothing for a while. So they are saved first, and tell the next opening what they hold.
   */
  async function dropMade(made: readonly DocumentRecord[], isSource: (text: SceneText) => boolean): Promise<void> {
    for (const text of [...texts.values()].filter(isSource)) {
      text.record = withJoined(text.record, made);
      text.typed ??= typedAlready(text.record.content);
      await saveOne(text);
      if (text.state === "error") return;
    }
    for (const record of made) await host.saveDocument(markDeleted(record), record.rev).catch(() => {});
  }

  /** The scenes have other texts now. Whoever writes in one of them goes on at the same words. */
  function takeAlong(
    records: readonly DocumentRecord[],
    saved: readonly DocumentRecord[],
    { replaced, follow = (place) => place }: ScenesChange,
  ): void {
    const nodeIds = records.map(({ nodeId }) => nodeId);
    const contents = new Map(saved.map(({ nodeId, content }) => [nodeId, content]));
    const { selectedId } = get();
    const caret = (selectedId && carets.spotIn(selectedId)) || { block: 0, offset: 0 };
    let { block } = caret;
    const left = replaced ? records.filter(({ nodeId }) => !textOf(nodeId)).map(asText) : [];
    const written = [...texts.values(), ...left].flatMap((text) => {
      const { nodeId, loadKey: key, record, typed } = text;
      if (!(typed || replaced) || !nodeIds.includes(nodeId)) return [];
      const isOpen = nodeId === selectedId;
      const changes = typedSince(replaced ?? record.content, latestOf(text), isOpen ? caret : undefined);
      if (isOpen) block = blockBefore(changes, block);
      return changes.map((change) => ({ key, change, place: follow({ nodeId, block: change.block }) }));
    });
    // From the last one up, so that none moves the place of the next.
    for (const { key, change, place } of written.reverse().sort((a, b) => b.place.block - a.place.block)) {
      const content = contents.get(place.nodeId);
      if (!content) continue;
      contents.set(place.nodeId, withTyped(content, place.block, change));
      texts.delete(key);
    }
    let place = selectedId && nodeIds.includes(selectedId) ? follow({ nodeId: selectedId, block }) : null;
    let spot = place && place.nodeId !== selectedId ? { ...caret, block: place.block } : null;
    for (const [nodeId, content] of contents) {
      const taken = takeCaret(content);
      contents.set(nodeId, taken.text);
      if (taken.caret) [place, spot] = [{ nodeId, block: taken.caret.block }, taken.caret];
    }
    if (place && spot) carets.keep(place.nodeId, spot);
    if (place && place.nodeId !== selectedId) set({ selectedId: place.nodeId, loading: "running" });
    for (const record of saved) replace(record, contents.get(record.nodeId));
  }

  async function saveOne(text: SceneText): Promise<void> {
    if (!text.typed) return;
    text.state = "saving";
    showState();
    try {
      if (text.early) putEarlyInto(await loadScene(host, text.nodeId));
      const { typed, record } = text;
      const content = typed.read();
      keepPlace(text.nodeId, typed);
      const saved = await host.saveDocument({ ...record, content }, record.rev);
      arrived();
      text.record = { ...saved, content };
      text.state = text.typed === typed ? "saved" : "pending";
      if (text.typed === typed) text.typed = null;
      else telling.start(0); // what was told of it meanwhile belongs to the text before
      counts.noteTexts([{ nodeId: text.nodeId, content, words: typed.words }]);
      showSaved(text);
      void deps.followMarkers(text.nodeId, content, rewrite).catch(() => {}); // the next save tries again
    } catch (error) {
      if (isNamed(error, "RevisionConflictError")) await settleConflict(text);
      else putOff(text, error);
    }
  }

  function putOff(text: SceneText, failure: unknown): void {
    text.state = "error";
    text.failure = failure;
    keepUnsaved();
    showState();
    tellUnsaved("texts", failure);
    later.start(RETRY_DELAY_MS);
  }

  async function compare(text: SceneText): Promise<void> {
    const { nodeId, record } = text;
    const patience = new Promise<undefined>((resolve) => setTimeout(resolve, LOOK_PATIENCE_MS));
    const found = await Promise.race([host.documentVersion(nodeId), patience]);
    const isKnown = found ? found.rev === record.rev && found.updatedAt === record.updatedAt : record.rev === 0;
    if (found === undefined || isKnown) return;
    const onDisk = found && (await loadScene(host, nodeId));
    if (text.typed || texts.get(text.loadKey) !== text) return; // its save will tell
    const isMoreThere = onDisk && missingBlocks(onDisk.content, record.content).length === 0;
    if (isMoreThere && !isOutdated(onDisk, text)) return replace(onDisk);
    text.typed = typedAlready(record.content);
    await (onDisk ? settleConflict(text) : saveOne(text));
  }

  function settleConflict(text: SceneText): Promise<void> {
    return resolveConflict(text).catch((error) => putOff(text, error));
  }

  /** The scene was written elsewhere since it was read. */
  async function resolveConflict(text: SceneText): Promise<void> {
    const found = await loadScene(host, text.nodeId);
    if (isOutdated(found, text) || isSame(found.content, latestOf(text))) {
      text.record = { ...text.record, rev: found.rev, updatedAt: found.updatedAt };
      return saveOne(text);
    }
    const { onDisk, isKeptBeside } = await conflicts.settle(text, found, SAVE_DELAY_MS, arrived);
    text.typed = null;
    text.state = "saved";
    counts.noteTexts([onDisk]);
    replace(onDisk);
    keepUnsaved();
    if (!hasFailed()) tellSaved("texts");
    if (isKeptBeside) notify("warning", "notice.conflict");
  }

  /** On the way with each save, where a crash cannot take it: the window stores its own places up to a minute later. */
  function keepPlace(nodeId: string, { readCaret, at }: Typed): void {
    const caret = readCaret?.();
    if (caret) void host.keepPlace({ nodeId, ...caret, at }).catch(() => {}); // a comfort, no reason to call a text unsaved
  }

  function arrived(): void {
    late.stop();
    isLate = false;
  }

  /** What was typed into the text before goes with it, but for what `latest` holds. */
  function replace(record: DocumentRecord, latest = record.content): void {
    const { nodeId } = record;
    const text = asText(record);
    if (latest !== record.content) {
      text.typed = { read: () => latest, words: wordsOfContent(latest), at: Date.now() };
      text.state = "pending";
      later.start(0); // it has waited for the disk already
    }
    if (isAwaited(nodeId)) {
      show(text);
      set({ loading: "done" });
    } else if (get().editing?.nodeId === nodeId) show(text);
    else {
      forget((other) => other.nodeId === nodeId);
      if (text.typed) keep(text);
    }
    showState();
  }

  /** The author has selected it, and there is no text to show yet. */
  function isAwaited(nodeId: string): boolean {
    const { selectedId, loading } = get();
    return selectedId === nodeId && loading !== "done";
  }

  function keep(text: SceneText): SceneText {
    text.loadKey = nextKey();
    texts.set(text.loadKey, text);
    return text;
  }

  function show(text: SceneText): void {
    const { nodeId, record, typed } = text;
    const left = get().editing?.loadKey; // its editor may hand something in as it goes
    const isDone = (other: SceneText) => other.state === "saved" && !other.isLookedAt && other.loadKey !== left;
    forget((other) => other.nodeId === nodeId || isDone(other));
    keep(text);
    set({
      editing: { nodeId, record, loadKey: text.loadKey, isLocked: locks.isLocked() },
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
    keepUnsaved();
    if (!hasFailed()) tellSaved("texts");
  }

  /** What the disk refuses, and what waits for a scene to be read: no save has that yet. */
  function keepUnsaved(): void {
    const isRefused = isLate || hasFailed();
    const kept = [...texts.values()].flatMap(({ record, typed, early: [first] = [] }) =>
      typed && (isRefused || first) ? [{ record, written: typed.read(), ...(first && { behind: first.block }) }] : [],
    );
    const latest = inField();
    deps.unsaved.keep({ texts: latest ? [latest, ...kept] : kept }); // put in first, it comes to stand below the others
  }

  function hasFailed(): boolean {
    return [...texts.values()].some((text) => text.state === "error");
  }

  function showState(): void {
    const states = [...texts.values()].map((text) => text.state);
    if (states.every((state) => state === "saved")) arrived();
    else late.start(LATE_SAVE_MS, LATE_SAVE_MS);
    showSaveStates("texts", isLate ? ["error"] : states);
  }
}

export type SceneTexts = ReturnType<typeof createSceneTexts>;

/** For what the disk should have had before. */
function typedAlready(content: SceneContent): Typed {
  return { read: () => content, words: wordsOfContent(content), at: 0 };
}

/** Another program put an older file back, and all of its words are on the screen: it has nothing to keep. */
function isOutdated(onDisk: DocumentRecord, text: SceneText): boolean {
  return onDisk.rev < text.record.rev && missingBlocks(latestOf(text), onDisk.content).length === 0;
}
