/** Plain data as JSON, with its byte arrays apart: in the JSON a mark with its place stands for each of them. */
export interface Written {
  readonly json: string;
  readonly arrays: readonly Uint8Array[];
}

export function write(value: unknown): Written {
  if (!holdsBytes(value)) return { json: JSON.stringify(value), arrays: [] };
  const arrays: Uint8Array[] = [];
  let end = 0;
  const marked = replaceIn(value, (item) => {
    if (!(item instanceof Uint8Array)) return undefined;
    arrays.push(item);
    end += item.length;
    return { [MARK]: [end - item.length, end] };
  });
  return { json: JSON.stringify(marked), arrays };
}

/** One run of bytes: the length of the JSON, the JSON, then the arrays. */
export function pack({ json, arrays }: Written): Uint8Array {
  const text = new TextEncoder().encode(json);
  const head = new Uint8Array(HEAD);
  new DataView(head.buffer).setUint32(0, text.length);
  return joinBytes([head, text, ...arrays]);
}

export function joinBytes(parts: readonly Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

export function unpack(parcel: Uint8Array): unknown {
  const start = HEAD + new DataView(parcel.buffer, parcel.byteOffset).getUint32(0);
  const marked: unknown = JSON.parse(new TextDecoder().decode(parcel.subarray(HEAD, start)));
  if (start === parcel.length) return marked;
  return replaceIn(marked, (item) => {
    const place = isRecord(item) ? item[MARK] : undefined;
    return Array.isArray(place) ? new Uint8Array(parcel.subarray(start + place[0], start + place[1])) : undefined;
  });
}

const HEAD = 4;
/** No record of the book has a field of this name. */
const MARK = "\0bytes";

function holdsBytes(value: unknown): boolean {
  return value instanceof Uint8Array || (isRecord(value) && Object.values(value).some(holdsBytes));
}

/** A copy in which whatever `replace` answers takes the place of the item. */
function replaceIn(item: unknown, replace: (item: unknown) => unknown): unknown {
  const other = replace(item);
  if (other !== undefined) return other;
  if (Array.isArray(item)) return item.map((inner) => replaceIn(inner, replace));
  if (!isRecord(item)) return item;
  return Object.fromEntries(Object.entries(item).map(([key, inner]) => [key, replaceIn(inner, replace)]));
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null;
}
