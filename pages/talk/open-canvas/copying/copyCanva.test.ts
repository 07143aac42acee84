/*
 * Checks which of an editor's copy methods each format calls, for texts and for tables. A fake
 * editor writes down each call in place of copying.
 */
import { expect, it } from "vitest"
import {
  copyMarkdownToClipboard,
  copyTableToClipboard,
  type CanvaCopyFormat,
  type TableCopies
} from "./copyCanva.ts"

/**
 * Returns the calls in their order, so a second copy would fail the test just as a wrong one
 * would.
 */
function copy(start: (ref: { readonly current: TableCopies }) => void): readonly string[] {
  const copied: string[] = []
  const editor = {
    copyMarkdown: () => void copied.push("markdown"),
    copyFormatted: () => void copied.push("formatted"),
    copyCsv: () => void copied.push("csv")
  }
  start({ current: editor })
  return copied
}

// A missing format acts as "default", which means formatted for a text and CSV for a table. A text
// has no CSV, so there nothing is called.
it.each<{ format?: CanvaCopyFormat; text: string[]; table: string[] }>([
  { text: ["formatted"], table: ["csv"] },
  { format: "default", text: ["formatted"], table: ["csv"] },
  { format: "formatted", text: ["formatted"], table: ["formatted"] },
  { format: "markdown", text: ["markdown"], table: ["markdown"] },
  { format: "csv", text: [], table: ["csv"] }
])("copies as $format", ({ format, text, table }) => {
  expect(copy((ref) => copyMarkdownToClipboard({ format, markdownEditorRef: ref }))).toEqual(text)
  expect(copy((ref) => copyTableToClipboard({ format, tableEditorRef: ref }))).toEqual(table)
})
