import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { FileMarkdownBubbleMenuProps } from "../../../editors/markdown-editor/index.ts"
import {
  createReviewCommentSelection,
  type ReviewCommentSelection
} from "../../../talk/passages/index.ts"

export interface DocumentPassage extends ReviewCommentSelection {
  /** Of the section that it stands in. Null above the first one. */
  readonly heading: string | null
}

/** What is selected in an open document. Null where that is nothing but blanks. */
export function passageOf({
  editor: { state, view }
}: Pick<FileMarkdownBubbleMenuProps, "editor">): DocumentPassage | null {
  const { doc, selection } = state
  const read = (from: number, to: number) => doc.textBetween(from, to, "\n\n", "\n\n")
  const passage = createReviewCommentSelection({
    selectedText: read(selection.from, selection.to),
    textBefore: read(0, selection.from),
    textAfter: read(selection.to, doc.content.size)
  })
  if (!passage) return null
  const heading = view && headingBefore(view.dom, view.domAtPos(selection.from).node)
  return { ...passage, heading: heading || null }
}

/** The last heading that holds the node or stands before it, in one line. */
function headingBefore(body: HTMLElement, node: Node): string | null {
  const heading = [...body.querySelectorAll("h1, h2, h3, h4, h5, h6")].findLast(
    (known) =>
      known.contains(node) ||
      (known.compareDocumentPosition(node) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0
  )
  return heading ? toOneLine(heading.textContent) : null
}
