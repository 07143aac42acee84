import type { Node } from "prosemirror-model"
import { escapeMarkdown, type MarkdownDialect } from "./escapeMarkdown.ts"
import { isAutolink } from "./markWriters.ts"

/** One text of a block, with the signs escaped that would be read as markdown. */
export function writeText(
  node: Node,
  parent: Node,
  index: number,
  dialect: MarkdownDialect = "message"
): string {
  const { text: written = "" } = node
  if (isAutolink(parent, index)) return written
  const before = parent.maybeChild(index - 1)
  const isParagraph = parent.type.name === "paragraph"
  const place = {
    dialect,
    isBlockEnd: index === parent.childCount - 1,
    isInLink: hasMark(node, "link"),
    isUnderlined: hasMark(node, "underline"),
    isStruck: hasMark(node, "strikethrough")
  }
  const lines = written.split("\n").map((line, lineIndex) => {
    const isLineStart = lineIndex > 0 || !before || before.type.name.endsWith("_break")
    return escapeMarkdown(line, { ...place, isLineStart: isParagraph && isLineStart })
  })
  const text = lines.join("\n")
  // A row of "#" at the end would be taken for the end of the heading.
  const isHeadingEnd = parent.type.name === "heading" && place.isBlockEnd
  return isHeadingEnd ? text.replace(/(^|\s)(#+\s*)$/, "$1\\$2") : text
}

function hasMark(node: Node, name: string): boolean {
  return node.marks.some((mark) => mark.type.name === name)
}
