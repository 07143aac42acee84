import { Fragment, type Attrs, type Mark } from "prosemirror-model"
import { TextSelection, type EditorState, type Transaction } from "prosemirror-state"
import { CUSTOM_EMOJI_NODE_NAME, INLINE_ATOM_TRAILING_SPACE } from "../content/composerSchema.ts"
import { clamp } from "../editor/chipCommands.ts"

/** An emoji is no part of code or of a link's text. */
const excludedMarks = new Set(["code", "link"])

/** Puts an emoji in place of what was typed to find it, and a space behind it where none follows. */
export function createReplaceRangeWithCustomEmojiTransaction(
  { doc, schema, tr }: EditorState,
  from: number,
  to: number,
  attrs: Attrs
): Transaction | null {
  const emoji = schema.nodes[CUSTOM_EMOJI_NODE_NAME]
  if (!emoji) return null
  const start = clamp(from, 0, doc.content.size)
  const end = clamp(to, start, doc.content.size)
  const marks = withoutExcluded(doc.resolve(start).marks())
  const next = doc.resolve(end).nodeAfter?.text
  tr.replaceWith(start, end, emoji.create(attrs, null, marks))
  const after = start + 1
  if (next && /^\s/.test(next)) return select(tr, after)
  return select(tr.insert(after, schema.text(INLINE_ATOM_TRAILING_SPACE, marks)), after + 1)
}

/** The same in a message, where every emoji has its space. */
export function replaceRangeWithCustomEmojiNode(
  { doc, schema, storedMarks, tr }: EditorState,
  from: number,
  to: number,
  attrs: Attrs
): Transaction {
  const start = clamp(from, 0, doc.content.size)
  const end = clamp(to, start, doc.content.size)
  const place = doc.resolve(start)
  const around = start === end ? storedMarks : place.marksAcross(doc.resolve(end))
  const marks = withoutExcluded(around ?? place.marks())
  const emoji = schema.nodes[CUSTOM_EMOJI_NODE_NAME]!.create(attrs, null, marks)
  const space = schema.text(INLINE_ATOM_TRAILING_SPACE, marks)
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
