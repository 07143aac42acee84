import type { ComponentType } from "react"
import type { BytesPreviewProps, TextPreviewProps } from "../../../parts/previews/index.ts"
import type { FileDraftEditor } from "../drafts/useFileDraftEditor.ts"
import type { EditableTextFilePreviewProps } from "../editor/EditableTextFilePreview.tsx"

/** Edits the text of a file. It gives the whole text back after each edit, and changes only what was edited. */
export type TextEditorProps = EditableTextFilePreviewProps

/** Edits what the text means, such as the cells of a table. */
export interface RenderedEditorProps
  extends
    Pick<TextEditorProps, "path" | "text" | "labels" | "onSave" | "onFlush">,
    Pick<TextPreviewProps, "initialScroll" | "onScrollChange" | "openOutside" | "onOpened"> {
  readonly onChange: FileDraftEditor["change"]
}

export type RenderedName = "preview" | "formatted" | "table"

export interface BytesViewer {
  readonly reads: "bytes"
  readonly View: ComponentType<BytesPreviewProps>
}

export interface TextViewer {
  readonly reads: "text"
  readonly Editor: ComponentType<TextEditorProps>
  /** What the text means. It is shown first, with a way to the text. */
  readonly Rendered?: ComponentType<TextPreviewProps>
  /** In place of `Rendered` where the file can be edited. */
  readonly RenderedEditor?: ComponentType<RenderedEditorProps>
  /** In characters: longer texts would hold up the page, so `Rendered` shows them. */
  readonly longestEditedText?: number
  /** What this view is called beside that of the text. */
  readonly renderedName?: RenderedName
  /** In characters: longer texts are shown as they are until somebody asks for more. */
  readonly longestText?: number
}

export type FileViewer = BytesViewer | TextViewer
