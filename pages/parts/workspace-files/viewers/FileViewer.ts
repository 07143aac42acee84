import type { ComponentType } from "react"
import type { BytesPreviewProps, TextPreviewProps } from "../../previews/index.ts"
import type { EditableTextFilePreviewProps } from "../editor/EditableTextFilePreview.tsx"

/** Edits the text of a file. It gives the whole text back after each edit, and changes only what was edited. */
export type TextEditorProps = EditableTextFilePreviewProps

export interface BytesViewer {
  readonly reads: "bytes"
  readonly View: ComponentType<BytesPreviewProps>
}

export interface TextViewer {
  readonly reads: "text"
  readonly Editor: ComponentType<TextEditorProps>
  /** What the text means. It is shown first, with a way to the text. */
  readonly Rendered?: ComponentType<TextPreviewProps>
  /** In characters: longer texts are shown as they are until somebody asks for more. */
  readonly longestText?: number
}

export type FileViewer = BytesViewer | TextViewer
