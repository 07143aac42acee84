export interface LevelStretch {
  readonly level: number
  readonly start: number
  readonly end: number
}

/** The stretches of one level in a part of a line; its places count from the part's first character. */
export function cutAtLevels(
  levels: Uint8Array,
  partStart: number,
  partLength: number
): readonly LevelStretch[] {
  const stretches: LevelStretch[] = []
  for (let start = 0, end = 0; start < partLength; start = end) {
    const level = levels[partStart + start]!
    while (end < partLength && levels[partStart + end] === level) end++
    stretches.push({ level, start, end })
  }
  return stretches
}
