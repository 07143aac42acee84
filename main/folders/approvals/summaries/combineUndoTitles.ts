import type { ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { MAX_TITLE_LINES } from "./toTitle.ts"

/** What several change sets of one call are called together. Null for none. */
export function combineUndoTitles(titles: readonly ChangeTitle[]): ChangeTitle | null {
  const [first, ...others] = titles
  if (!first || others.length === 0) return first ?? null
  const named = new Set<string>()
  const lines = titles
    .flatMap(({ changes }) => changes)
    .filter((line) => {
      if (line.name === null) return true
      // A file that was edited twice is one file.
      const text = JSON.stringify(line)
      const isNew = !named.has(text)
      named.add(text)
      return isNew
    })
  const otherCount = titles.reduce((sum, { otherChanges }) => sum + (otherChanges?.count ?? 0), 0)
  const room = otherCount === 0 ? MAX_TITLE_LINES : MAX_TITLE_LINES - 1
  const kept = lines.length > room ? lines.slice(0, MAX_TITLE_LINES - 1) : lines
  const count = lines.slice(kept.length).reduce((sum, line) => sum + line.count, otherCount)
  return { changes: kept, otherChanges: count === 0 ? null : { count } }
}
