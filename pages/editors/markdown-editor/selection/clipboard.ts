import { DOMSerializer, type Node } from "prosemirror-model"
import { createClipboardItem } from "../../../base/design-system/index.ts"
import type { MarkdownEditorState } from "../editor/MarkdownEditorState.ts"

export interface FormattedClipboardContent {
  readonly html: string
  readonly plainText: string
}

export interface MarkdownClipboardEditor extends MarkdownEditorState {
  /** Reads and writes the file's language. Null in an editor of something else. */
  readonly markdown: { readonly parse: (text: string) => Node } | null
}

/** The whole document for the clipboard, or the given markdown as the editor would show it. */
export function getFormattedClipboardContent(
  { state, markdown }: MarkdownClipboardEditor,
  clipboardContent?: string
): FormattedClipboardContent {
  if (clipboardContent !== undefined && !markdown) {
    throw new Error("Markdown extension is unavailable")
  }
  const doc = clipboardContent === undefined ? state.doc : markdown!.parse(clipboardContent)
  // In a document of its own no picture loads.
  const page = document.implementation.createHTMLDocument()
  const box = page.createElement("div")
  const serializer = DOMSerializer.fromSchema(state.schema)
  box.append(serializer.serializeFragment(doc.content, { document: page }))
  return { html: box.innerHTML, plainText: doc.textBetween(0, doc.content.size, "\n\n") }
}

export interface ClipboardAdapter {
  readonly createClipboardItem: (items: Readonly<Record<string, string>>) => ClipboardItem
}

/** One entry with a text for each media type. */
export function createFileMarkdownClipboardItem(
  clipboardAdapter: ClipboardAdapter | undefined,
  items: Readonly<Record<string, string>>
): ClipboardItem {
  if (clipboardAdapter) return clipboardAdapter.createClipboardItem(items)
  return createClipboardItem(items)
}
