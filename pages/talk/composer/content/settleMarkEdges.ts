import type { MarkType, Node } from "prosemirror-model"
import { EditorState } from "prosemirror-state"

/** Marks that are written as signs around the text. */
const signedMarks = ["em", "strong", "strikethrough", "underline"]

/**
 * In markdown a mark begins and ends at a word, and never between a sign and a letter: `**「強調」**です`
 * would show its stars. Blanks and such signs leave the mark, which hardly anybody sees.
 */
export function settleMarkEdges(document: Node): Node {
  const { tr } = EditorState.create({ doc: document })
  document.descendants((block, position) => {
    if (!block.isTextblock) return
    // As many characters as places in the block.
    const text = block.textBetween(0, block.content.size, null, ({ type }) =>
      type.name === "hard_break" ? "\n" : "x"
    )
    for (const name of signedMarks) {
      const type = document.type.schema.marks[name]!
      for (const { from, to } of findMarkedRanges(block, type)) {
        const marked = text.slice(from, to)
        const first =
          /^\s+/.exec(marked) ?? (isLetterBefore(block, from) && /^[\p{P}\p{S}]+/u.exec(marked))
        const last =
          /\s+$/.exec(marked) ?? (isLetterAfter(block, to) && /[\p{P}\p{S}]+$/u.exec(marked))
        const start = position + 1
        if (first) tr.removeMark(start + from, start + from + first[0].length, type)
        if (last) tr.removeMark(start + to - last[0].length, start + to, type)
      }
    }
  })
  return tr.doc
}

function findMarkedRanges(block: Node, type: MarkType): { from: number; to: number }[] {
  const ranges: { from: number; to: number }[] = []
  block.forEach((child, from) => {
    if (!type.isInSet(child.marks)) return
    const to = from + child.nodeSize
    const last = ranges.at(-1)
    if (last?.to === from) last.to = to
    else ranges.push({ from, to })
  })
  return ranges
}

function isLetterBefore(block: Node, position: number): boolean {
  const before = block.childBefore(position).node
  return (
    isWrittenBare(before, block.childAfter(position).node) &&
    /[^\s\p{P}\p{S}]$/u.test(textOf(before))
  )
}

function isLetterAfter(block: Node, position: number): boolean {
  const after = block.childAfter(position).node
  return (
    isWrittenBare(after, block.childBefore(position).node) &&
    /^[^\s\p{P}\p{S}]/u.test(textOf(after))
  )
}

/** Nothing of its own, such as the bracket of a link, stands between the node and its neighbour. */
function isWrittenBare(node: Node | null, neighbour: Node | null): node is Node {
  return node !== null && node.marks.every((mark) => mark.isInSet(neighbour?.marks ?? []))
}

function textOf({ type, text = "x" }: Node): string {
  return type.name === "hard_break" ? "\n" : text
}
