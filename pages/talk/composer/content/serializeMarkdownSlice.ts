import { Fragment, type Node, type Slice } from "prosemirror-model"
import { unescapeMarkdown } from "../../../editors/rich-text/index.ts"
import { chipText } from "./chipKinds.ts"
import { PASTED_TEXT_NODE_NAME, slashAttrsOf } from "./composerSchema.ts"
import { hasMarkdownFormatting } from "./parseEditorContent.ts"
import { serializeDocumentParts, type DocumentPart } from "./serializeEditorDocument.ts"

/** What a copy gives to programs that take only text: markdown where something is formatted. */
export function serializeMarkdownSlice(slice: Slice): string {
  const content = withoutSharedBlocks(slice)
  const document = toDocument(content)
  if (!document) return content.textBetween(0, content.size, "\n", "\n")
  const text = serializeDocumentParts(document).reduce(addPart, "")
  return hasMarkdownFormatting(document) ? text : unescapeMarkdown(text)
}

/** A word of a heading, a list or code is copied as the word that it is. */
function withoutSharedBlocks({ content, openStart, openEnd }: Slice): Fragment {
  let inner = content
  for (let depth = Math.min(openStart, openEnd); depth > 0; depth--) {
    const { firstChild, childCount } = inner
    if (childCount !== 1 || !firstChild || firstChild.isLeaf) break
    inner = firstChild.content
  }
  return inner
}

function toDocument(content: Fragment): Node | null {
  const first = content.firstChild
  if (!first) return null
  const { doc, paragraph, table } = first.type.schema.nodes
  const isRow = first.type.spec.tableRole === "row"
  const wrapper = first.isInline ? paragraph : isRow ? table : null
  const blocks = wrapper ? Fragment.from(wrapper.createAndFill(null, content)) : content
  return doc?.createAndFill(null, blocks) ?? null
}

function addPart(
  copied: string,
  part: DocumentPart,
  index: number,
  parts: readonly DocumentPart[]
) {
  // The parts come without the space that stands behind a chip.
  const needsSpace = parts[index - 1]?.type === "node" && /\S$/.test(copied)
  if (part.type === "text") {
    return copied + (needsSpace && /^\S/.test(part.content) ? " " : "") + part.content
  }
  const isPasted = part.node.type.name === PASTED_TEXT_NODE_NAME
  const text = isPasted ? (part.node.attrs.text as string) : chipText(slashAttrsOf(part.node))
  return copied + (needsSpace ? " " : "") + text
}
