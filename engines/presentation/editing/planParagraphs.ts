/** A line of a new text: it stays the paragraph that it was, or is written anew and looks like that one. */
export interface PlannedParagraph {
  /** -1 where there is no paragraph to look like. */
  readonly source: number
  readonly text?: string
}

/** Two texts of 2000 lines; a table for longer ones would take too much memory. */
const MOST_PAIRS = 4_000_000

/** Which paragraphs of a text stay when its lines are others. */
export function planParagraphs(
  current: readonly string[],
  lines: readonly string[]
): readonly PlannedParagraph[] {
  const last = current.length - 1
  if ((current.length + 1) * (lines.length + 1) > MOST_PAIRS) {
    return lines.map((text, place) =>
      current[place] === text ? { source: place } : { source: Math.min(place, last), text }
    )
  }
  const plan: PlannedParagraph[] = []
  let [paragraph, line] = [-1, -1]
  const end = [current.length, lines.length] as const
  for (const [nextParagraph, nextLine] of [...commonLines(current, lines), end]) {
    // New lines look like those whose place they take, and further ones like the line before them.
    for (let place = line + 1; place < nextLine; place += 1) {
      const replaced = paragraph + place - line
      const before = plan.at(-1)?.source ?? Math.min(nextParagraph, last)
      plan.push({ source: replaced < nextParagraph ? replaced : before, text: lines[place]! })
    }
    if (nextLine < lines.length) plan.push({ source: nextParagraph })
    ;[paragraph, line] = [nextParagraph, nextLine]
  }
  return plan
}

/** The places of the longest list of lines that both texts have in the same order. */
function commonLines(
  left: readonly string[],
  right: readonly string[]
): readonly (readonly [left: number, right: number])[] {
  const width = right.length + 1
  const counts = new Uint32Array((left.length + 1) * width)
  const at = (row: number, column: number): number => counts[row * width + column]!
  for (let row = left.length - 1; row >= 0; row -= 1) {
    for (let column = right.length - 1; column >= 0; column -= 1) {
      counts[row * width + column] =
        left[row] === right[column]
          ? at(row + 1, column + 1) + 1
          : Math.max(at(row + 1, column), at(row, column + 1))
    }
  }
  const pairs: [number, number][] = []
  let [row, column] = [0, 0]
  while (row < left.length && column < right.length) {
    if (left[row] === right[column]) pairs.push([row++, column++])
    else if (at(row + 1, column) >= at(row, column + 1)) row += 1
    else column += 1
  }
  return pairs
}
