/** A network while its places are looked for. Things and ends go by their index. */
export interface Net {
  readonly spots: readonly MovableSpot[];
  readonly ends: readonly (readonly [number, number])[];
  readonly isFixed: readonly boolean[];
}

export interface MovableSpot {
  x: number;
  y: number;
}
