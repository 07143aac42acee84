/*
 * Folds a pasted text into one inline node with a space behind it, and unfolds it again.
 * `createFoldedSlice` makes the slice to insert; `expandPastedTextNode` later replaces the node,
 * and the space if nothing else joined it, with the text as plain content.
 */
import { Fragment, Slice, type Node } from "prosemirror-model"
import type { EditorView } from "prosemirror-view"
import {
  composerBaseSchema,
  INLINE_ATOM_TRAILING_SPACE,
  PASTED_TEXT_NODE_NAME
} from "../content/composerSchema.ts"
import { createPlainSlice } from "../content/createMarkdownSlice.ts"

export function createFoldedSlice(text: string): Slice {
  const { [PASTED_TEXT_NODE_NAME]: pastedText } = composerBaseSchema.nodes
  const space = composerBaseSchema.text(INLINE_ATOM_TRAILING_SPACE)
  return new Slice(Fragment.from([pastedText!.create({ text }), space]), 0, 0)
}

export interface PastedTextPlace {
  readonly nodePos: number
  readonly nodeSize: number
  readonly text: string
  readonly view: EditorView
}

/** Puts the whole text where its folded form stood. */
export function expandPastedTextNode({ nodePos, nodeSize, text, view }: PastedTextPlace): void {
  if (!text) return
  const { doc, tr } = view.state
  const end = nodePos + nodeSize
  const after = doc.resolve(end).nodeAfter
  // With the node at 5 and a size of 1, a lone " " behind it moves the end from 6 to 7. Before "
  // word" it stays 6.
  const end2 = end + (isSpaceOfItsOwn(after) ? INLINE_ATOM_TRAILING_SPACE.length : 0)
  view.dispatch(tr.replaceRange(nodePos, end2, createPlainSlice(text)).scrollIntoView())
  view.focus()
}

/** Before a word the space parts the two, so it stays. */
function isSpaceOfItsOwn(after: Node | null): boolean {
  return after?.text === INLINE_ATOM_TRAILING_SPACE
}
