import type { NameSearch } from "#shared/desktop/modules/index.ts"

interface NameRange {
  readonly start: number
  readonly end: number
}

export interface NameMatchTree {
  /** Shown open. */
  readonly folders: readonly string[]
  readonly files: readonly string[]
  /** By the path of a row, the part of its own name that matches. */
  readonly highlightedRanges: ReadonlyMap<string, NameRange>
}

/** The tree of all files whose paths match. */
export function nameMatchTree(matches: NameSearch["matches"]): NameMatchTree {
  const folders = new Set<string>()
  const highlightedRanges = new Map<string, NameRange>()
  for (const { path, start, end } of matches) {
    let nameStart = 0
    for (const name of path.split("/")) {
      const nameEnd = nameStart + name.length
      const row = path.slice(0, nameEnd)
      if (nameEnd < path.length) folders.add(row)
      const range = {
        start: Math.max(start, nameStart) - nameStart,
        end: Math.min(end, nameEnd) - nameStart
      }
      if (range.start < range.end && !highlightedRanges.has(row)) highlightedRanges.set(row, range)
      nameStart = nameEnd + 1
    }
  }
  return { folders: [...folders], files: matches.map(({ path }) => path), highlightedRanges }
}
