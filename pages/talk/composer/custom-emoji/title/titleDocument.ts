/*
 * Turns a title string into a document with one `title` node and back again. On the way in, line
 * breaks are flattened and known shortcodes become emoji nodes; on the way out, the emojis become
 * shortcodes again.
 */
import { Schema, type Node } from "prosemirror-model"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { hydrateCustomEmojiNodes } from "../../../../editors/rich-text/index.ts"
import { composerBaseSchema, CUSTOM_EMOJI_NODE_NAME } from "../../content/composerSchema.ts"
import { emojisToText } from "../../content/emojisToText.ts"

/** One line of text and emojis. */
const titleSchema = new Schema({
  nodes: {
    doc: { content: "title" },
    title: { content: "inline*", toDOM: () => ["div", 0], parseDOM: [{ tag: "div" }] },
    text: { group: "inline" },
    [CUSTOM_EMOJI_NODE_NAME]: composerBaseSchema.nodes[CUSTOM_EMOJI_NODE_NAME]!.spec
  }
})

export function createTitleDocument(title: string, catalog: CustomEmojiCatalog): Node {
  const line = toOneLine(title)
  // ProseMirror refuses empty text nodes, so an empty title has no child at all.
  const text = line ? [titleSchema.text(line)] : []
  const document = titleSchema.node("doc", null, titleSchema.node("title", null, text))
  return hydrateCustomEmojiNodes(document, catalog)
}

/** As it is kept, with emojis as shortcodes. */
export function getTitleText(document: Node): string {
  return emojisToText(document).textContent
}

/**
 * A run of breaks with the blanks around it becomes one space, so `ab \n\n cd` gives `ab cd`.
 * Other blanks stay.
 */
export function toOneLine(text: string): string {
  return text.replace(/\s*[\r\n]+\s*/g, " ")
}
