import { cutTo } from "../text/cleanLine";
import { isText } from "./storedValues";

const LONGEST_TITLE = 1000;

/** Whole pages may have been pasted into a title, and no list could show them. What is cut off stays in the record. */
export function withShortTitle<T extends { readonly title: unknown }>(record: T): T {
  const { title } = record;
  if (!isText(title) || title.length <= LONGEST_TITLE) return record;
  return { ...record, title: `${cutTo(title, LONGEST_TITLE - 1)}…`, wholeTitle: title };
}
