/**
 * Works something out once for each thing and keeps it for as long as the thing is in use.
 * Records and lists never change in place: whatever changes comes as a new object, and is worked out anew.
 */
export function remembered<Thing extends object, Value extends NonNullable<unknown>>(
  workOut: (thing: Thing) => Value,
): (thing: Thing) => Value {
  const known = new WeakMap<Thing, Value>();
  return (thing) => {
    const earlier = known.get(thing);
    if (earlier !== undefined) return earlier;
    const value = workOut(thing);
    known.set(thing, value);
    return value;
  };
}
