import { Plugin } from "prosemirror-state"

const richBlocks = new Set([
  "code_block",
  "horizontal_rule",
  "math_display",
  "source_block",
  "table"
])

/** Keeps a place to go on writing below code, tables and all that holds no text. */
export function trailingParagraphAfterRichBlock(): Plugin {
  return new Plugin({
    appendTransaction(_transactions, _before, { doc, schema, tr }) {
      if (!richBlocks.has(doc.lastChild?.type.name ?? "")) return null
      const paragraph = schema.nodes.paragraph!.create()
      return tr.insert(doc.content.size, paragraph).setMeta("addToHistory", false)
    }
  })
}
