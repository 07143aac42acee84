/*
 * Writes an editor document as runs that `parseEditorContent` can read back. Emojis become
 * shortcodes, the serializer writes the text with a marker for each chip or pasted text, and the
 * text is split at those markers into parts, which then become runs. A document of plain text
 * alone gets a further step that drops its escapes if it reads the same without them. Callers that
 * need the nodes themselves can stop at the parts.
 */
import type { Node } from "prosemirror-model"
import { markdownEscape, unescapeMarkdown } from "../../../editors/rich-text/index.ts"
import { ChipMarkers } from "./ChipMarkers.ts"
import { PASTED_TEXT_NODE_NAME, slashAttrsOf } from "./composerSchema.ts"
import { createSerializer } from "./createSerializer.ts"
import type { EditorContent, EditorRun } from "./EditorContent.ts"
import { emojisToText } from "./emojisToText.ts"
import { hasMarkdownFormatting, parseEditorContent } from "./parseEditorContent.ts"
import { spacePastedTexts } from "./pastedTexts.ts"
import { serializeDocument } from "./serializeDocument.ts"

/** "typed": formatted paragraphs are written as the lines that the user sees, too. */
export type SerializationMode = "default" | "typed"

export type DocumentPart =
  | { readonly type: "text"; readonly content: string }
  | { readonly type: "node"; readonly node: Node }

export function serializeEditorDocument(document: Node | null | undefined): EditorContent {
  if (!document) return []
  // Done before the comparison further down, since text that is read back holds shortcodes and no
  // emoji nodes.
  const written = emojisToText(document)
  const parts = serializeDocumentParts(written)
  const [part] = parts
  if (parts.length === 1 && part?.type === "text" && !hasMarkdownFormatting(written)) {
    return [{ type: "text", content: withoutNeedlessEscapes(part.content, written) }]
  }
  return contentOfParts(parts)
}

/** Most text only looks like markdown. It stays as it was typed where it means the same. */
function withoutNeedlessEscapes(content: string, document: Node): string {
  // Without an escape there is nothing to drop, which saves parsing the text again.
  if (content.search(markdownEscape) < 0) return content
  const unescaped = unescapeMarkdown(content)
  // "1 \* 2" can lose its backslash, but "\*a\*" keeps both, as "*a*" would be read as emphasis.
  // `eq` compares node types by identity, so a document of another schema than the parser's never
  // matches and keeps its escapes.
  return parseEditorContent([{ type: "text", content: unescaped }]).eq(document)
    ? unescaped
    : content
}

export function serializeDocumentParts(
  document: Node,
  mode: SerializationMode = "default"
): DocumentPart[] {
  const markers = new ChipMarkers<Node>(textWithAddresses(document))
  const serializer = createSerializer((node) => markers.add(node))
  // Writing fills `markers` through the callback, so the split has to wait until the text is
  // complete. `emojisToText` gives back the same node where no emoji is left.
  const text = serializeDocument(serializer, emojisToText(document), mode === "typed")
  return markers
    .split(text)
    .map((piece) =>
      typeof piece === "string" ? { type: "text", content: piece } : { type: "node", node: piece }
    )
}

export function contentOfParts(parts: readonly DocumentPart[]): EditorContent {
  const runs = parts.map((part): EditorRun => {
    if (part.type === "text") return part
    return part.node.type.name === PASTED_TEXT_NODE_NAME
      ? { type: "text", content: part.node.attrs.text as string, isPasted: true }
      : { type: "slash", content: slashAttrsOf(part.node) }
  })
  // `serializeDocument` took away the space behind each atom. Here it returns for pasted texts,
  // while that of a chip comes back on reading.
  return spacePastedTexts(runs)
}

/** Everything that the written text can hold. */
function textWithAddresses(document: Node): string {
  let addresses = ""
  document.descendants((node) => {
    // Link addresses stand in mark attributes, which `textContent` leaves out.
    for (const { attrs } of node.marks) addresses += Object.values(attrs).join(" ")
  })
  return document.textContent + addresses
}
