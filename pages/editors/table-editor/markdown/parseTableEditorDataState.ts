import { emptyTable, type TableData } from "../table/TableData.ts"
import { parseMarkdownTable } from "./parseMarkdownTable.ts"
import {
  parseMarkdownTableWithStatus,
  type MalformedTableReason
} from "./parseMarkdownTableWithStatus.ts"

export interface TableEditorDataState {
  readonly data: TableData
  readonly parseError?: MalformedTableReason
}

/** What the editor shows of a text. While somebody writes it, half a table is no error. */
export function parseTableEditorDataState(
  content: string,
  { isGenerating }: { readonly isGenerating: boolean }
): TableEditorDataState {
  const result = parseMarkdownTableWithStatus(content)
  if (result.status !== "malformed") return { data: result.data }
  const written = isGenerating ? parseMarkdownTable(content) : emptyTable
  return written.rows.length > 0
    ? { data: written }
    : { data: emptyTable, parseError: result.reason }
}
