import { type Block, type Net, newBlock, type Port } from "./block";
import type { FamilyLine, Spot, Stroke } from "./familyDrawing";
import type { Kin } from "./kin";
import type { TreeStyle } from "./treeStyle";

export interface Nets {
  readonly nets: readonly Net[];
  /** The lines that the nets are parts of, still without strokes. */
  readonly lines: readonly OpenLine[];
  /** Where a line passes through a row on its way down. */
  readonly passing: readonly Block[];
}

export interface OpenLine extends Omit<FamilyLine, "strokes"> {
  readonly strokes: Stroke[];
}

/** Joins, from row to row, those whom no line inside a block joins. */
export function netsBetween(
  { partners, households, rowOf }: Kin,
  blockOf: (id: string) => Block,
  { box }: TreeStyle,
): Nets {
  const nets: Net[] = [];
  const lines: OpenLine[] = [];
  const passing: Block[] = [];

  function isInside(people: readonly string[], kind: FamilyLine["kind"]): boolean {
    const { lines } = blockOf(people[0] ?? "");
    return lines.some((line) => line.kind === kind && people.every((id) => line.people.includes(id)));
  }

  function pass(row: number): Port {
    const block = newBlock(row);
    passing.push(block);
    return { block, dx: 0, dy: 0 };
  }

  /** Row by row: what comes from above meets below the lowest of them, and goes on to whoever stands further down. */
  function join(kind: FamilyLine["kind"], above: readonly string[], below: readonly string[], between?: Port): void {
    const line = lines.push({ kind, people: [...above, ...below], strokes: [] }) - 1;
    const meeting = Math.max(...above.map(rowOf));
    // In a stored family that contradicts itself a child may stand too high. It is reached from below, like a parent.
    const heads = [...(between ? [] : above), ...below.filter((id) => rowOf(id) <= meeting)];
    const first = Math.min(meeting, ...heads.map(rowOf));
    const last = Math.max(meeting, ...below.map((id) => rowOf(id) - 1));
    let coming: readonly Port[] = [];
    for (let row = first; row <= last; row++) {
      const here = heads.filter((id) => rowOf(id) === row).map((id) => portOf(id, blockOf(id), box));
      coming = [...coming, ...here, ...(between && row === meeting ? [between] : [])];
      if (row < meeting) {
        coming = coming.map((port) => {
          const through = pass(row + 1);
          nets.push({ row, line, tops: [port], ends: [through], lane: 0 });
          return through;
        });
      } else {
        const through = row < last ? [pass(row + 1)] : [];
        const under = below.filter((id) => rowOf(id) === row + 1);
        nets.push({ row, line, tops: coming, ends: [...endsAt(under, blockOf, box), ...through], lane: 0 });
        coming = through;
      }
    }
  }

  for (const { from, to } of partners) {
    if (isInside([from, to], "partner")) continue;
    if (rowOf(from) === rowOf(to)) join("partner", [from, to], []);
    else if (rowOf(from) < rowOf(to)) join("partner", [from], [to]);
    else join("partner", [to], [from]);
  }
  for (const { parents, children } of households) {
    if (isInside([...parents, ...children], "parent")) continue;
    join("parent", parents, children, portBetween(parents, blockOf(parents[0] ?? ""), box));
  }
  return { nets, lines, passing };
}

function portOf(id: string, block: Block, box: TreeStyle["box"]): Port {
  const { x = 0, y = 0 } = block.spots.get(id) ?? {};
  return { block, dx: block.stubs.length > 0 ? -block.width / 2 : x, dy: y + box.height / 2 };
}

/** One for each person, and one for all who hang from the same line. */
function endsAt(people: readonly string[], blockOf: (id: string) => Block, box: TreeStyle["box"]): readonly Port[] {
  const ends = new Map<Block | string, Port>();
  for (const id of people) {
    const block = blockOf(id);
    ends.set(block.stubs.length > 0 ? block : id, portOf(id, block, box));
  }
  return [...ends.values()];
}

/** Where the line of two neighbours begins: in the middle of their double line, or below the lower one. */
function portBetween(parents: readonly string[], block: Block, box: TreeStyle["box"]): Port | undefined {
  const joined = ({ kind, people }: FamilyLine) => kind === "partner" && parents.every((id) => people.includes(id));
  if (parents.length !== 2 || !block.lines.some(joined)) return undefined;
  const [a, b] = parents.map((id) => block.spots.get(id)) as [Spot, Spot];
  return { block, dx: (a.x + b.x) / 2, dy: a.y === b.y ? a.y : Math.max(a.y, b.y) + box.height / 2 };
}
