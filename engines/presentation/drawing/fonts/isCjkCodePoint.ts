const CJK: readonly (readonly [first: number, last: number])[] = [
  [0x1100, 0x11ff],
  [0x3000, 0x9fff],
  [0xa960, 0xa97f],
  // Hangul: Korean text has the East Asian font, too, and its lines may end after any syllable.
  [0xac00, 0xd7ff],
  [0xf900, 0xfaff],
  [0xff01, 0xff60],
  [0x20000, 0x3ffff]
]

/** Whether the East Asian font of a run draws the character. */
export function isCjkCodePoint(codePoint: number): boolean {
  return codePoint >= 0x1100 && CJK.some(([first, last]) => codePoint >= first && codePoint <= last)
}
