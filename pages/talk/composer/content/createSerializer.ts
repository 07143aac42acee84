/*
 * Sets up the serializer that turns the inline content of one block into markdown. Block syntax
 * such as heading signs, list markers and table pipes is left to the caller. Chips and pasted
 * texts are written as whatever `markChip` returns, in document order, and callers rely on that
 * order.
 */
import { MarkdownSerializer } from "prosemirror-markdown"
import type { Node } from "prosemirror-model"
import { markWriters, writeText } from "../../../editors/rich-text/index.ts"
import { PASTED_TEXT_NODE_NAME, SLASH_NODE_NAME } from "./composerSchema.ts"

type WriteNode = ConstructorParameters<typeof MarkdownSerializer>[0][string]

/** Writes what stands in paragraphs, headings and cells. `markChip` names chips and pasted texts. */
export function createSerializer(markChip: (node: Node) => string): MarkdownSerializer {
  const writeChip: WriteNode = (state, node) => state.write(markChip(node))
  return new MarkdownSerializer(
    { ...nodeWriters, [SLASH_NODE_NAME]: writeChip, [PASTED_TEXT_NODE_NAME]: writeChip },
    markWriters
  )
}

const nodeWriters: Record<string, WriteNode> = {
  paragraph: (state, node) => state.renderInline(node),
  heading: (state, node) => state.renderInline(node),
  table_header: (state, node) => state.renderInline(node),
  table_cell: (state, node) => state.renderInline(node),
  hard_break(state, node, parent, index) {
    const next = parent.maybeChild(index + 1)
    // A break with nothing behind it is dropped.
    if (!next) return
    // Headings and table cells take up a single line of markdown, so a break in them becomes a
    // space.
    if (parent.type.name !== "paragraph") state.write(" ")
    else state.write(isLostAsLineEnd(parent, index) ? "\\\n" : "\n")
  },
  // `false` turns off the library's general escaping, which would otherwise escape the result of
  // `writeText` a second time.
  text: (state, node, parent, index) => state.text(writeText(node, parent, index), false)
}

/** An empty line would end the paragraph, and blanks before a plain line end are dropped. */
function isLostAsLineEnd(parent: Node, index: number): boolean {
  const { type } = parent.child(index)
  const before = parent.maybeChild(index - 1)
  const isBesideAnother = before?.type === type || parent.maybeChild(index + 1)?.type === type
  // For "a", two breaks and "b" both breaks get a backslash, since each stands beside another.
  return !before || isBesideAnother || /\s$/.test(before.text ?? "")
}
