/*
 * Finds a workbook, reads it and writes a Markdown page with the sums of its columns into the same
 * folder. Each of the three calls needs the answer to the one before, and a failure ends the task
 * at once.
 */
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import type { FolderTask, ToolAnswer } from "./FolderTask.ts"
import { tellOfTrouble } from "./refusals.ts"
import { readLines, runIn } from "./shell.ts"

/** A page about the figures of a workbook, beside it. */
export const reportOnWorkbook: FolderTask = {
  asksFor: /\breport\b.*\b(workbook|spreadsheet|xlsx)\b/i,
  title: "Report on a workbook",
  *work(place) {
    const found = yield runIn(place, {
      say: `I look for the workbook in ${place.folderName}.`,
      working: "Looking for the workbook",
      done: "Found the workbook",
      command: "find . -maxdepth 2 -name '*.xlsx' -printf '%P\\n' | sort"
    })
    if (found.isError) return tellOfTrouble(found)
    // The paths come sorted, so the first one is used and any others are left out.
    const [workbook] = readLines(found)
    if (workbook === undefined) return `There is no workbook in ${place.folderName}.`
    const read = yield {
      working: `Reading ${workbook}`,
      done: `Read ${workbook}`,
      tool: FILES_LAYER_TOOL_NAMES.readFile,
      arguments: { file_path: `${place.folder}/${workbook}` }
    }
    if (read.isError) return tellOfTrouble(read)
    // The search lets only names ending in ".xlsx" through, so the report never gets the
    // workbook's own path: "sales.xlsx" becomes "sales.md".
    const report = workbook.replace(/\.xlsx$/, ".md")
    const written = yield {
      working: `Writing ${report}`,
      done: `Wrote ${report}`,
      tool: FILES_LAYER_TOOL_NAMES.writeFile,
      arguments: {
        file_path: `${place.folder}/${report}`,
        content: describeFigures(workbook, read)
      }
    }
    return written.isError
      ? tellOfTrouble(written)
      : `The report is beside the workbook, as \`${report}\`.`
  }
}

/** The sum of each column of numbers. The first row names them, and each row begins with its number. */
function describeFigures(workbook: string, { record }: ToolAnswer): string {
  // Lines without a number and a tab in front are dropped, and the number itself is cut off. If no
  // line is left, there are no names and the report counts 0 rows.
  const [names = [], ...rows] = String(record["content"])
    .split("\n")
    .filter((line) => /^\d+\t/.test(line))
    .map((line) => line.split("\t").slice(1))
  // From the rows "Day, Sales", "Mon, 10" and "Tue, 5" comes only "- Sales: 15", since no value
  // under "Day" is a number.
  const sums = names.flatMap((name, column) => {
    // `Number("")` is 0, so an empty cell is made NaN first. Otherwise a column of text with one
    // gap would be listed with the sum 0.
    const values = rows.map((row) => Number(row[column] || Number.NaN)).filter(Number.isFinite)
    return values.length > 0 ? [`- ${name}: ${values.reduce((sum, value) => sum + value, 0)}`] : []
  })
  return [`# ${workbook}`, "", `${rows.length} rows. In total:`, "", ...sums, ""].join("\n")
}
