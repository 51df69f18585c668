import { isSame } from "./isSame";
import { remembered } from "./remembered";
import { type Fields, isRec } from "./storedValues";

/**
 * Makes a reader that repairs stored data, and takes what is no record for an empty one.
 * Screens ask it at every drawing and a map may be as long as a novel, so the same data is read once.
 * Sound data comes back as the very same object: after a change, only what changed is drawn again.
 */
export function storedReader<Data extends object>(read: (stored: Fields) => Data): (raw: unknown) => Data {
  const readOnce = remembered((stored: Fields): Data => {
    const data = read(stored);
    return isSame(stored, data) ? (stored as Data) : data;
  });
  return (raw) => readOnce(isRec(raw) ? raw : NOTHING);
}

const NOTHING: Fields = {};
