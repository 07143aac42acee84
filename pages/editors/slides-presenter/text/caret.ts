import type { TextLayout, TextLine } from "./readTextLayout.ts"

export interface TextPosition {
  readonly offset: number
  /** Where a line wraps: "upstream" is the end of the upper line, "downstream" the start of the lower one. */
  readonly affinity: "upstream" | "downstream"
}

export interface TextBox {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** -1 for an offset that stands nowhere. */
export function lineOfPosition({ lines }: TextLayout, { offset, affinity }: TextPosition): number {
  const holds = ({ start, end }: TextLine) => start <= offset && offset <= end
  return affinity === "upstream" ? lines.findIndex(holds) : lines.findLastIndex(holds)
}

/** Null while the drawing shows another text. */
export function resolveCaret(layout: TextLayout, position: TextPosition): TextBox | null {
  const line = layout.lines[lineOfPosition(layout, position)]
  return line
    ? { x: caretX(line, position.offset), y: line.y, width: 0, height: line.height }
    : null
}

function caretX(line: TextLine, offset: number): number {
  const chars = line.chars()
  const next = chars.find(({ end }) => end > offset)
  if (next) return next.isRightToLeft ? next.x + next.width : next.x
  const last = chars.at(-1)
  if (!last) return line.emptyX
  return last.isRightToLeft ? last.x : last.x + last.width
}

/** One box for each stretch that is selected without a gap: a line of two directions may have several. */
export function resolveSelection(
  { lines }: TextLayout,
  start: number,
  end: number
): readonly TextBox[] {
  return lines.flatMap((line) => {
    if (line.end < start || line.start >= end) return []
    const boxes = line
      .chars()
      .filter((char) => char.start < end && char.end > start)
      .toSorted((one, other) => one.x - other.x)
    const joined: { x: number; y: number; width: number; height: number }[] = []
    for (const { x, width } of boxes) {
      const last = joined.at(-1)
      if (last && x <= last.x + last.width + GAP)
        last.width = Math.max(last.width, x + width - last.x)
      else joined.push({ x, y: line.y, width, height: line.height })
    }
    return joined
  })
}

/** Kerning and rounding leave hairs between letters. */
const GAP = 1

/** The offset on a line that is nearest to a place. */
export function offsetAtX(line: TextLine, x: number): TextPosition {
  const chars = line.chars()
  const nearest = chars.reduce<(typeof chars)[number] | null>(
    (best, char) => (best && distanceTo(best, x) <= distanceTo(char, x) ? best : char),
    null
  )
  if (!nearest) return { offset: line.start, affinity: "downstream" }
  const isRightHalf = x > nearest.x + nearest.width / 2
  const isBehind = isRightHalf !== nearest.isRightToLeft
  const offset = isBehind ? nearest.end : nearest.start
  return { offset, affinity: offset === line.end && isBehind ? "upstream" : "downstream" }
}

const distanceTo = (
  { x: start, width }: { readonly x: number; readonly width: number },
  x: number
) => Math.max(start - x, x - start - width, 0)

export function nearestLine({ lines }: TextLayout, y: number): TextLine {
  const distance = ({ y: top, height }: TextLine) => Math.max(top - y, y - top - height, 0)
  return lines.reduce((best, line) => (distance(line) < distance(best) ? line : best))
}
