import { type Fields, fieldsOf } from "@marlevo/core";
import { type HttpReply, jsonOf } from "./cloudHttp";

/** Every kept version of a scene is a record too, and a long life of writing has tens of thousands. */
const MAX_PAGES = 1000;

/** Page after page until the last: a part of the list would pass for all of it. */
export async function everyPage(
  action: string,
  ask: (pageToken: string) => Promise<HttpReply>,
): Promise<readonly Fields[]> {
  const pages: Fields[] = [];
  const asked = new Set<string>();
  let token = "";
  while (!asked.has(token) && asked.size < MAX_PAGES) {
    asked.add(token);
    const page = fieldsOf(jsonOf(await ask(token)));
    pages.push(page);
    if (typeof page.nextPageToken !== "string" || page.nextPageToken === "") return pages;
    token = page.nextPageToken;
  }
  throw new Error(`${action}: la lista no termina.`);
}
