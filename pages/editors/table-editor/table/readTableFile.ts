import { chooseDelimiter } from "../../../parts/previews/index.ts"
import { readDelimitedTable } from "../delimited/readDelimitedTable.ts"
import { markdownWriting } from "../markdown/markdownWriting.ts"
import { parseTableEditorDataState } from "../markdown/parseTableEditorDataState.ts"
import type { TableFile } from "./TableFile.ts"

const wholeTable = { rowsTruncated: false, columnsTruncated: false }

/**
 * The table of a file, by the end of the file's name. `opened` is its text before anything was changed here: it
 * tells what parts the fields, which no change may turn round.
 */
export function readTableFile(
  path: string,
  text: string,
  { isGenerating = false, opened = text } = {}
): TableFile {
  if (/\.(?:csv|tsv)$/i.test(path)) {
    return readDelimitedTable(path, text, chooseDelimiter(path, opened))
  }
  const state = parseTableEditorDataState(text, { isGenerating })
  return { ...state, writing: markdownWriting, limits: wholeTable }
}
