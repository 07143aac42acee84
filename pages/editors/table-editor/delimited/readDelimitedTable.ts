/*
 * Parses delimited text into table data, and keeps with it the writer for the same delimiter and
 * the parse result as limits.
 */
import { parseDelimited } from "../../../parts/previews/index.ts"
import { createTable } from "../table/TableData.ts"
import type { TableFile } from "../table/TableFile.ts"
import { delimitedWriting } from "./delimitedWriting.ts"

/** The first row names the columns. */
export function readDelimitedTable(path: string, text: string, delimiter: string): TableFile {
  const limits = parseDelimited(text, delimiter)
  // Without any row the names are an empty list.
  const [names = [], ...rows] = limits.rows
  return { data: createTable(names, rows), writing: delimitedWriting(path, delimiter), limits }
}
