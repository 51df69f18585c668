/** What begins the picture itself. */
export const PICTURE_MARK = 0xda;

/**
 * The marks of a photo up to its picture, and where each stands. Whatever lies between what belongs to one and the next is
 * skipped, as every program does that shows it.
 */
export function* jpegMarks(photo: Uint8Array): Generator<readonly [mark: number, place: number]> {
  const byte = (place: number) => photo[place] ?? 0;
  for (let place = 2; place < photo.length; ) {
    const mark = byte(place + 1);
    if (byte(place) !== 0xff || mark === 0 || mark === 0xff) place++;
    else {
      yield [mark, place];
      if (mark === PICTURE_MARK) return;
      const isAlone = mark === 1 || (mark >= 0xd0 && mark <= 0xd7);
      place += isAlone ? 2 : 2 + byte(place + 2) * 256 + byte(place + 3);
    }
  }
}
