import type { Node } from "prosemirror-model"
import { Plugin, type EditorState } from "prosemirror-state"
import { Decoration, DecorationSet } from "prosemirror-view"

/** Where `[^name]` stands in a block, and with a colon behind it the note itself. */
interface NoteMark {
  readonly from: number
  readonly to: number
  readonly name: string
  readonly isNote: boolean
}

const sign = /\[\^([^\]\s]+)\](:)?/g

/** Typing changes one block, and all others are the same nodes. */
const marksByBlock = new WeakMap<Node, readonly NoteMark[]>()

/** References to notes as small raised names, where the text has such a note. Their signs show at the cursor. */
export const noteMarks = (): Plugin => new Plugin({ props: { decorations: drawMarks } })

function drawMarks({ doc, selection }: EditorState): DecorationSet {
  const found: NoteMark[] = []
  doc.forEach((block, offset) => {
    for (const mark of marksOf(block)) {
      found.push({ ...mark, from: offset + mark.from, to: offset + mark.to })
    }
  })
  const notes = new Set(found.flatMap(({ isNote, name }) => (isNote ? [name] : [])))
  const shown = found.filter(
    ({ name, from, to }) => notes.has(name) && !(selection.from >= from && selection.to <= to)
  )
  return DecorationSet.create(
    doc,
    shown.flatMap(({ from, to, name }) => {
      const start = from + "[^".length
      const end = start + name.length
      return [
        Decoration.inline(from, start, { class: "note-sign" }),
        Decoration.inline(start, end, { class: "note-mark" }),
        Decoration.inline(end, to, { class: "note-sign" })
      ]
    })
  )
}

function marksOf(block: Node): readonly NoteMark[] {
  const known = marksByBlock.get(block)
  if (known) return known
  const marks: NoteMark[] = []
  const read = ({ text = "", marks: looks }: Node, position: number): void => {
    if (looks.some(({ type }) => type.name === "code" || type.name === "source")) return
    for (const { index, 0: whole, 1: name = "", 2: colon } of text.matchAll(sign)) {
      const isNote = colon !== undefined && position + index === 1
      const length = whole.length - (colon && !isNote ? 1 : 0)
      marks.push({ from: position + index, to: position + index + length, name, isNote })
    }
  }
  const visit = (node: Node, position: number): void => {
    if (node.isText) read(node, position)
    else if (!node.type.spec.code) {
      node.forEach((child, offset) => visit(child, position + offset + 1))
    }
  }
  visit(block, 0)
  marksByBlock.set(block, marks)
  return marks
}
