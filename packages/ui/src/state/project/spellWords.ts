import { projectSpellWords } from "@marlevo/core";
import type { ProjectHost } from "../../host/projectHost";
import { setKnownNames } from "../languageNames";
import type { ProjectController } from "../projectController";
import { createDelay } from "./delay";

const REST_MS = 1000;

/** Keeps the spell checker and the check of names told of the names of this book. */
export function followSpellWords(store: ProjectController["store"], host: ProjectHost): void {
  let sent = "";

  const send = createDelay(() => {
    const { manifest, glossary } = store.getState();
    const words = manifest ? projectSpellWords(glossary, manifest.binder).sort() : [];
    const signature = words.join("|");
    if (signature === sent) return;
    sent = signature;
    setKnownNames(words);
    host.setSpellWords(words).catch(() => {}); // underlined names are no reason to trouble the author
  });

  store.subscribe((now, before) => {
    if (now.glossary !== before.glossary || now.manifest?.binder !== before.manifest?.binder) send.start(REST_MS);
  });
}
