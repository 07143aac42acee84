import { readDelimitedTable } from "../delimited/readDelimitedTable.ts"
import { markdownWriting } from "../markdown/markdownWriting.ts"
import { parseTableEditorDataState } from "../markdown/parseTableEditorDataState.ts"
import type { TableFile } from "./TableFile.ts"

const wholeTable = { rowsTruncated: false, columnsTruncated: false }

/** The table of a file, by the end of the file's name. */
export function readTableFile(path: string, text: string, isGenerating: boolean): TableFile {
  if (/\.(?:csv|tsv)$/i.test(path)) return readDelimitedTable(path, text)
  const state = parseTableEditorDataState(text, { isGenerating })
  return { ...state, writing: markdownWriting, limits: wholeTable }
}
