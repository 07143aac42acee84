/*
 * Runs several ProseMirror commands in a row and hands their outcome over as one transaction. Each
 * command sees the state that the one before it left, while its steps gather on the transaction of
 * the original state. Blocks leave their wrappers first, then become paragraphs, then take the
 * chosen kind.
 */
import { lift, setBlockType, wrapIn } from "prosemirror-commands"
import { liftListItem, wrapInList } from "prosemirror-schema-list"
import {
  AllSelection,
  Selection,
  TextSelection,
  type Command,
  type EditorState
} from "prosemirror-state"

export type ChatBlockType =
  | "paragraph"
  | "heading1"
  | "heading2"
  | "heading3"
  | "bulletList"
  | "orderedList"
  | "blockquote"
  | "codeBlock"

/** Turns the selected blocks into another kind, out of whatever list or quote they stand in. */
export function setChatBlockType(type: ChatBlockType): Command {
  return (state, dispatch) => {
    const { tr } = state
    let current = withTextSelection(state)
    const run = (command: Command) =>
      command(current, (transaction) => {
        // `tr` and `current` hold the same document at this point, so the positions in each step
        // fit both.
        for (const step of transaction.steps) tr.step(step)
        current = current.apply(transaction)
      })
    const { nodes } = state.schema
    // The quote check holds `lift` back from other parents. A paragraph in a list in a quote takes
    // two turns, first out of the list, then out of the quote.
    while (run(liftListItem(nodes.list_item!)) || (isInQuote(current) && run(lift))) {
      // Each turn takes one list or quote away.
    }
    run(setBlockType(nodes.paragraph!))
    const change = commandFor(type, state)
    if (change) run(change)
    // Without `dispatch` the answer still tells whether anything would change: a plain paragraph
    // set to "paragraph" gives no steps, so false.
    if (tr.steps.length > 0) dispatch?.(tr.scrollIntoView())
    return tr.steps.length > 0
  }
}

/** Lists and quotes are found from the text in them, not from the whole document. */
function withTextSelection(state: EditorState): EditorState {
  const { doc, selection, tr } = state
  if (!(selection instanceof AllSelection)) return state
  const { $from } = Selection.atStart(doc)
  const { $to } = Selection.atEnd(doc)
  return state.apply(tr.setSelection(TextSelection.between($from, $to)))
}

function isInQuote({ selection: { $from } }: EditorState): boolean {
  return $from.depth > 1 && $from.node(-1).type.name === "blockquote"
}

function commandFor(type: ChatBlockType, { schema: { nodes } }: EditorState): Command | null {
  switch (type) {
    case "paragraph":
      return null
    case "bulletList":
      return wrapInList(nodes.bullet_list!)
    case "orderedList":
      return wrapInList(nodes.ordered_list!)
    case "blockquote":
      return wrapIn(nodes.blockquote!)
    case "codeBlock":
      return setBlockType(nodes.code_block!)
    default:
      // The last character is the level, so "heading2" gives 2.
      return setBlockType(nodes.heading!, { level: Number(type.at(-1)) })
  }
}
