import type { EditorContent } from "./EditorContent.ts"
import { parseEditorContent } from "./parseEditorContent.ts"
import {
  contentOfParts,
  serializeDocumentParts,
  serializeEditorDocument
} from "./serializeEditorDocument.ts"

/** The content with the lines that its author saw, or a copy of it where that would change the text. */
export function typedEditorContent(content: EditorContent): EditorContent {
  const holdsPastedText = content.some(
    (run, index) => run.type === "text" && (run.isPasted || content[index + 1]?.type === "text")
  )
  if (holdsPastedText) return [...content]
  const document = parseEditorContent(content)
  const isFaithful = textOf(serializeEditorDocument(document)) === textOf(content)
  return isFaithful ? contentOfParts(serializeDocumentParts(document, "typed")) : [...content]
}

function textOf(content: EditorContent): string {
  return content
    .map((run) => (run.type === "text" ? run.content : ""))
    .join("")
    .trimEnd()
}
