export interface TextChange {
  readonly start: number
  readonly end: number
  /** What stands between `start` and `end` afterwards. */
  readonly text: string
}

/** The one piece that differs between two texts. */
export function findChange(before: string, after: string): TextChange {
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && before[start] === after[start]) start++
  let kept = 0
  while (kept < shorter - start && before.at(-1 - kept) === after.at(-1 - kept)) kept++
  return { start, end: before.length - kept, text: after.slice(start, after.length - kept) }
}
