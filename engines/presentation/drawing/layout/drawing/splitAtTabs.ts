import type { Segment } from "../lines/segments.ts"

/** What stands between two tabs. */
export interface Stretch {
  /** From where the line begins. */
  readonly start: number
  readonly segments: readonly Segment[]
  /** Only the last stretch is justified. */
  readonly isLast: boolean
}

export function splitAtTabs(segments: readonly Segment[]): readonly Stretch[] {
  const stretches: Stretch[] = []
  let start = 0
  let first = 0
  for (const [index, { tab }] of segments.entries()) {
    if (!tab) continue
    if (index > first) {
      stretches.push({ start, segments: segments.slice(first, index), isLast: false })
    }
    start = tab.end
    first = index + 1
  }
  if (first < segments.length) {
    stretches.push({ start, segments: segments.slice(first), isLast: true })
  }
  return stretches
}
