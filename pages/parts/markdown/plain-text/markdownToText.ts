import { parseMarkdown, type MarkdownNode } from "#engines/markdown/index.ts"
import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import { serializePhrasingContentToText } from "../tables/phrasingText.ts"

const holdsBlocks = new Set([
  "root",
  "blockquote",
  "list",
  "listItem",
  "table",
  "tableRow",
  "footnoteDefinition"
])

/** What a reader sees of a text, in one line: `get_user_name` and 2*3 stay as they are. */
export function markdownToText(markdown: string): string {
  return toOneLine(blockToText(parseMarkdown(markdown)))
}

const blockToText = (node: MarkdownNode): string =>
  holdsBlocks.has(node.type)
    ? (node.children ?? []).map(blockToText).join(" ")
    : serializePhrasingContentToText(node)
