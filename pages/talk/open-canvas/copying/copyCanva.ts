import type { RefObject } from "react"

export type CanvaCopyFormat = "default" | "markdown" | "formatted" | "csv"

/** How the editor of a text copies all of it. Each says by itself when it fails. */
export interface MarkdownCopies {
  readonly copyMarkdown: () => void
  readonly copyFormatted: () => void
}

export interface TableCopies extends MarkdownCopies {
  readonly copyCsv: () => void
}

interface MarkdownCopy {
  readonly format?: CanvaCopyFormat | undefined
  readonly markdownEditorRef: RefObject<MarkdownCopies | null>
}

/** Copies nothing while the editor isn't there. */
export function copyMarkdownToClipboard({
  format = "default",
  markdownEditorRef: { current: editor }
}: MarkdownCopy): void {
  if (format === "markdown") editor?.copyMarkdown()
  if (format === "formatted" || format === "default") editor?.copyFormatted()
}

interface TableCopy {
  readonly format?: CanvaCopyFormat | undefined
  readonly tableEditorRef: RefObject<TableCopies | null>
}

export function copyTableToClipboard({
  format = "default",
  tableEditorRef: { current: editor }
}: TableCopy): void {
  if (format === "markdown") editor?.copyMarkdown()
  if (format === "formatted") editor?.copyFormatted()
  if (format === "csv" || format === "default") editor?.copyCsv()
}
