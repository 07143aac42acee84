import { Fragment, type Attrs, type Mark } from "prosemirror-model"
import { TextSelection, type EditorState, type Transaction } from "prosemirror-state"
import { rangeWithin } from "../rangeWithin.ts"

/** An emoji is no part of code or of a link's text. */
const excludedMarks = new Set(["code", "link"])

/** Puts an emoji in place of what was typed to find it, and a space behind it where none follows. */
export function createReplaceRangeWithCustomEmojiTransaction(
  { doc, schema, tr }: EditorState,
  from: number,
  to: number,
  attrs: Attrs
): Transaction | null {
  const emoji = schema.nodes.custom_emoji
  if (!emoji) return null
  const { start, end } = rangeWithin(doc, from, to)
  const marks = withoutExcluded(doc.resolve(start).marks())
  const next = doc.resolve(end).nodeAfter?.text
  tr.replaceWith(start, end, emoji.create(attrs, null, marks))
  const after = start + 1
  if (next && /^\s/.test(next)) return select(tr, after)
  return select(tr.insert(after, schema.text(" ", marks)), after + 1)
}

/** The same in a message, where every emoji has its space. */
export function replaceRangeWithCustomEmojiNode(
  { doc, schema, storedMarks, tr }: EditorState,
  from: number,
  to: number,
  attrs: Attrs
): Transaction {
  const { start, end } = rangeWithin(doc, from, to)
  const place = doc.resolve(start)
  const around = start === end ? storedMarks : place.marksAcross(doc.resolve(end))
  const marks = withoutExcluded(around ?? place.marks())
  const emoji = schema.nodes.custom_emoji!.create(attrs, null, marks)
  const space = schema.text(" ", marks)
  tr.replaceWith(start, end, Fragment.from([emoji, space]))
  return select(tr, tr.mapping.map(end))
}

function withoutExcluded(marks: readonly Mark[]): Mark[] {
  return marks.filter(({ type }) => !excludedMarks.has(type.name))
}

function select(transaction: Transaction, position: number): Transaction {
  const place = transaction.doc.resolve(position)
  return transaction.setSelection(TextSelection.near(place, -1)).scrollIntoView()
}
