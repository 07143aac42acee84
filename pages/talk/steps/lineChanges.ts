export interface LineStats {
  readonly linesAdded: number
  readonly linesRemoved: number
}

export interface EditBlock {
  readonly search: string
  readonly replace: string
}

/** The lines of a text. A line break at the end ends the last one and begins none. */
export function splitLines(text: string): readonly string[] {
  const lines = text.split(/\r?\n/)
  if (lines.at(-1) === "") lines.pop()
  return lines
}

/** How many lines an edit has added and removed, with as many as possible left in place. */
export function computeChangedLineStats(oldText: string, newText: string): LineStats {
  const oldLines = splitLines(oldText)
  const newLines = splitLines(newText)
  const kept = countCommonLines(oldLines, newLines)
  return { linesAdded: newLines.length - kept, linesRemoved: oldLines.length - kept }
}

/** Replaces what each block looks for. A block that finds nothing, or several places, changes nothing. */
export function applyBlocks(text: string, blocks: readonly EditBlock[]): string {
  return blocks.reduce((text, { search, replace }) => {
    const start = search === "" ? -1 : text.indexOf(search)
    if (start < 0 || text.includes(search, start + 1)) return text
    return text.slice(0, start) + replace + text.slice(start + search.length)
  }, text)
}

/** The length of the longest common subsequence. */
function countCommonLines(oldLines: readonly string[], newLines: readonly string[]): number {
  // A line that only one side has cannot be common: a file written anew is then done at once.
  const inOld = new Set(oldLines)
  const inNew = new Set(newLines)
  const a = oldLines.filter((line) => inNew.has(line))
  const b = newLines.filter((line) => inOld.has(line))
  // What both end with is found at once, however much there is before it.
  let end = 0
  while (end < Math.min(a.length, b.length) && a.at(-1 - end) === b.at(-1 - end)) end++
  const [before, after] = [a.slice(0, a.length - end), b.slice(0, b.length - end)]
  return end + (before.length + after.length - countEdits(before, after)) / 2
}

/** Further ones are not looked for: texts that differ in so much would hold up the page. */
const MOST_EDITS = 1000

/**
 * The fewest single insertions and deletions that turn `a` into `b`, after Myers. `reached[k]` is how far
 * into `a` that many edits get on the diagonal `k`, on which `k` more lines of `a` than of `b` are used up.
 * Texts that differ in too much keep what the best way has found until then.
 */
function countEdits(a: readonly string[], b: readonly string[]): number {
  const most = a.length + b.length
  const limit = Math.min(most, MOST_EDITS)
  const reached = new Int32Array(2 * limit + 3)
  const middle = limit + 1
  let mostKept = 0
  for (let edits = 0; edits <= limit; edits++) {
    for (let k = -edits; k <= edits; k += 2) {
      const afterDeletion = (reached[middle + k - 1] ?? 0) + 1
      const afterInsertion = reached[middle + k + 1] ?? 0
      const isInsertion = k === -edits || (k !== edits && afterDeletion <= afterInsertion)
      let x = isInsertion ? afterInsertion : afterDeletion
      while (x < a.length && x - k < b.length && a[x] === b[x - k]) x++
      if (x >= a.length && x - k >= b.length) return edits
      reached[middle + k] = x
      // Each line that was kept has brought the way forward in both texts.
      mostKept = Math.max(mostKept, (2 * x - k - edits) / 2)
    }
  }
  return most - 2 * mostKept
}
