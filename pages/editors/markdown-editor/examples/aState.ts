/*
 * Turns marked Markdown into an editor state: the bars are found in the parsed document, deleted,
 * and become its selection.
 */
import { EditorState, TextSelection } from "prosemirror-state"
import { readMarkdown } from "../document/readMarkdown.ts"

/** "|" marks the cursor, two of them a selection. */
export function aState(marked: string): EditorState {
  const { doc } = readMarkdown(marked)
  const state = EditorState.create({ doc })
  const places: number[] = []
  doc.descendants((node, position) => {
    for (const { index } of (node.text ?? "").matchAll(/\|/g)) places.push(position + index)
  })
  const [from = 0, to] = places
  const { tr } = state
  // From the back, so that the places before stay right.
  for (const place of places.toReversed()) tr.delete(place, place + 1)
  // In "a|bc|d" the bars are at 2 and 5, so the selection is 2 to 4.
  const end = to === undefined ? from : to - 1
  return state.apply(tr.setSelection(TextSelection.create(tr.doc, from, end)))
}
