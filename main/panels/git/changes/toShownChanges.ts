import type { GitChange } from "#shared/desktop/modules/index.ts"

/** A tree of more is of no use to anybody, and takes seconds to draw. */
const MAX_SHOWN_CHANGES = 5000

export interface ShownChanges {
  readonly changes: readonly GitChange[]
  readonly isTruncated: boolean
}

export function toShownChanges(all: Iterable<{ readonly change: GitChange }>): ShownChanges {
  const changes: GitChange[] = []
  for (const { change } of all) {
    if (changes.length === MAX_SHOWN_CHANGES) return { changes, isTruncated: true }
    changes.push(change)
  }
  return { changes, isTruncated: false }
}
