/*
 * Reads from the editor state what the toolbar stands beside and which kind of block it shows. A
 * selection that is not empty is judged by its text and its ends; only an empty one is searched
 * for a link. Neither function changes the state.
 */
import type { Mark } from "prosemirror-model"
import { AllSelection, Selection, TextSelection, type EditorState } from "prosemirror-state"
import type { ChatBlockType } from "../../../../editors/rich-text/index.ts"
import { getFormattingLeafText } from "./getFormattingLeafText.ts"

/** What the formatting toolbar stands beside and works on. */
export type ToolbarTarget =
  | { readonly type: "selection"; readonly from: number; readonly to: number }
  | { readonly type: "link"; readonly href: string; readonly position: number }

export function getToolbarTarget({ selection, doc, schema }: EditorState): ToolbarTarget | null {
  const { $from, $to, from, to } = selection
  if (!selection.empty) {
    // A chip counts by its label or text, so a selection of nothing but a labelled chip is not
    // blank.
    const isBlank = !doc.textBetween(from, to, "\n", getFormattingLeafText).trim()
    const isInCode = [$from, $to].some(({ parent }) => parent.type.spec.code)
    const isText = selection instanceof TextSelection || selection instanceof AllSelection
    return isBlank || isInCode || !isText ? null : { type: "selection", from, to }
  }
  const link = linkAt([...($from.nodeBefore?.marks ?? [])], [...($from.nodeAfter?.marks ?? [])])
  return link ? { type: "link", href: link.attrs.href as string, position: from } : null

  function linkAt(before: readonly Mark[], after: readonly Mark[]): Mark | undefined {
    // isInSet gives the mark itself, with its address. Between two different links that touch, eq
    // fails and the cursor is in neither.
    const found = schema.marks.link!.isInSet(before)
    return found && after.some((mark) => mark.eq(found)) ? found : undefined
  }
}

const blockTypes: Readonly<Record<string, ChatBlockType>> = {
  blockquote: "blockquote",
  code_block: "codeBlock"
}

/** The kind of block around the cursor. A paragraph counts only where nothing is around it. */
export function getCurrentChatBlockType({ selection, doc }: EditorState): ChatBlockType {
  // With everything selected, $from stands at depth 0 and the loop would find no block, so the
  // start of the text is used.
  const { $from } = selection instanceof AllSelection ? Selection.atStart(doc) : selection
  // Goes from the inside out, so the nearest kind wins: a list inside a quote is a list.
  for (let depth = $from.depth; depth > 0; depth--) {
    const { type, attrs } = $from.node(depth)
    if (type.name === "list_item") {
      return $from.node(depth - 1).type.name === "ordered_list" ? "orderedList" : "bulletList"
    }
    if (type.name === "heading") return `heading${attrs.level as 1 | 2 | 3}`
    const blockType = blockTypes[type.name]
    if (blockType) return blockType
  }
  return "paragraph"
}
