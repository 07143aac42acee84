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
      for (const range of findMarkedRanges(block, type)) {
        const { from, to } = range
        const marked = text.slice(from, to)
        const first =
          /^\s+/.exec(marked) ?? (isLetterBefore(block, range) && /^[\p{P}\p{S}]+/u.exec(marked))
        const last =
          /\s+$/.exec(marked) ?? (isLetterAfter(block, range) && /[\p{P}\p{S}]+$/u.exec(marked))
        const start = position + 1
        if (first) tr.removeMark(start + from, start + from + first[0].length, type)
        if (last) tr.removeMark(start + to - last[0].length, start + to, type)
      }
    }
  })
  return tr.doc
}

interface MarkedRange {
  readonly from: number
  to: number
  /** Indexes of the first node that is marked, and of the last. */
  readonly first: number
  last: number
}

function findMarkedRanges(block: Node, type: MarkType): readonly MarkedRange[] {
  const ranges: MarkedRange[] = []
  block.forEach((child, from, index) => {
    if (!type.isInSet(child.marks)) return
    const to = from + child.nodeSize
    const range = ranges.at(-1)
    if (range?.to === from) Object.assign(range, { to, last: index })
    else ranges.push({ from, to, first: index, last: index })
  })
  return ranges
}

function isLetterBefore(block: Node, { first }: MarkedRange): boolean {
  const before = block.maybeChild(first - 1)
  return isWrittenBare(before, block.child(first)) && /[^\s\p{P}\p{S}]$/u.test(textOf(before))
}

function isLetterAfter(block: Node, { last }: MarkedRange): boolean {
  const after = block.maybeChild(last + 1)
  return isWrittenBare(after, block.child(last)) && /^[^\s\p{P}\p{S}]/u.test(textOf(after))
}

/** Nothing of its own, such as the bracket of a link, stands between the node and its neighbour. */
function isWrittenBare(node: Node | null, neighbour: Node | null): node is Node {
  return node !== null && node.marks.every((mark) => mark.isInSet(neighbour?.marks ?? []))
}

function textOf({ type, text = "x" }: Node): string {
  return type.name === "hard_break" ? "\n" : text
}
