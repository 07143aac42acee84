import type { PatchLine } from "./readPatchLines.ts"

export interface NumberedLine extends PatchLine {
  readonly index: number
}

/** What several lines make together. `start` is the index of its first one. */
export type OpenConstruct =
  | { readonly type: "fence"; readonly start: number; readonly fence: string }
  | { readonly type: "table"; readonly start: number }
  /** With all that is indented below it, by so many columns. */
  | { readonly type: "item"; readonly start: number; readonly indent: number }

/** The sides of a comparison on which a line stands. */
const LINE_SIDES = {
  unchanged: ["old", "new"],
  removed: ["old"],
  added: ["new"]
} as const

const fenceStart = /^ {0,3}(`{3,}(?=[^`]*$)|~{3,})/
const fenceEnd = /^ {0,3}(`{3,}|~{3,})\s*$/
const delimiterRow = /^ {0,3}\|?\s*:?-+:?\s*(?:\|\s*:?-+:?\s*)*\|?\s*$/
const itemStart = /^(\s*(?:[-+*]|\d{1,9}[.)]))(\s+|$)/
const blockStart = /^\s{0,3}(?:[-+*]\s|\d{1,9}[.)]\s|#{1,6}\s|>|`{3}|~{3}|\||<)/

/** What stays open after a line, and where the construct begins that the line belongs to. */
export function readConstruct(
  open: OpenConstruct | null,
  line: NumberedLine,
  previous: NumberedLine | null
): { readonly open: OpenConstruct | null; readonly start: number | null } {
  const text = line.content.replace(/\r?\n$/, "")
  const isBlank = text.trim() === ""
  if (open?.type === "fence") {
    const isEnd = fenceEnd.exec(text)?.[1]?.startsWith(open.fence) ?? false
    return { open: isEnd ? null : open, start: open.start }
  }
  if (open?.type === "table") {
    return isBlank ? { open: null, start: null } : { open, start: open.start }
  }
  if (open?.type === "item") {
    // Whether a blank line belongs to the item, the next one tells.
    if (isBlank) return { open, start: null }
    const isBelow = indentOf(text) >= open.indent
    const isLazy = Boolean(previous?.content.trim()) && !blockStart.test(text)
    if (isBelow || isLazy) return { open, start: open.start }
  }
  const start = line.index
  const fence = fenceStart.exec(text)?.[1]
  if (fence) return { open: { type: "fence", start, fence }, start }
  if (previous?.content.includes("|") && text.includes("|") && delimiterRow.test(text)) {
    return { open: { type: "table", start: previous.index }, start: previous.index }
  }
  const [, marker, blanks = ""] = itemStart.exec(text) ?? []
  if (marker === undefined) return { open: null, start: null }
  // More blanks than that begin code in the item.
  const gap = blanks.length > 4 ? 1 : Math.max(1, blanks.length)
  return {
    open: { type: "item", start, indent: indentOf(marker) + marker.trim().length + gap },
    start
  }
}

/** The lines as they are compared: those of one construct stand together, all others alone. */
export function groupConstructs(lines: readonly PatchLine[]): readonly (readonly PatchLine[])[] {
  const sides = {
    old: { open: null as OpenConstruct | null, previous: null as NumberedLine | null },
    new: { open: null as OpenConstruct | null, previous: null as NumberedLine | null }
  }
  const groupStarts: number[] = []
  lines.forEach((patchLine, index) => {
    const { type, content, oldContent = content } = patchLine
    let start = index
    for (const side of LINE_SIDES[type]) {
      const line = { type, index, content: side === "old" ? oldContent : content }
      const read = readConstruct(sides[side].open, line, sides[side].previous)
      sides[side] = { open: read.open, previous: line }
      start = Math.min(start, read.start ?? index)
    }
    // Groups that began since then are parts of the same construct.
    while (groupStarts.length > 0 && groupStarts.at(-1)! > start) groupStarts.pop()
    if (start === index) groupStarts.push(index)
  })
  return groupStarts.map((start, group) => lines.slice(start, groupStarts[group + 1]))
}

/** A construct in which something has changed is shown whole, as it was and as it is. */
export function collapseChangedBlock(lines: readonly PatchLine[]): readonly PatchLine[] {
  if (lines.length < 2 || lines.every(({ type }) => type === "unchanged")) return lines
  const old = lines.map(({ type, content, oldContent = content }) =>
    type === "added" ? "" : oldContent
  )
  const now = lines.map(({ type, content }) => (type === "removed" ? "" : content))
  const sides: readonly PatchLine[] = [
    { type: "removed", content: old.join("") },
    { type: "added", content: now.join("") }
  ]
  return sides.filter(({ content }) => content !== "")
}

/** In columns: a tab reaches to the next multiple of four. */
function indentOf(text: string): number {
  let columns = 0
  for (const character of text) {
    if (character === "\t") columns += 4 - (columns % 4)
    else if (character === " ") columns++
    else break
  }
  return columns
}
