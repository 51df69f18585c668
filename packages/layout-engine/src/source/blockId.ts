/** A block of a scene by its place among all blocks of the scene, empty ones too. */
export interface BlockPlace {
  readonly nodeId: string;
  readonly index: number;
}

export function blockIdOf({ nodeId, index }: BlockPlace): string {
  return `${nodeId}#${index}`;
}

/** Null for an id that names no block of a scene. */
export function parseBlockId(id: string): BlockPlace | null {
  const [, nodeId, index] = /^(.+)#(\d+)$/s.exec(id) ?? [];
  return nodeId && index ? { nodeId, index: Number(index) } : null;
}
