import type { IWorkbookData } from "@univerjs/core"
import type { ReadWorksheet } from "../cells/readWorksheet.ts"

/** The rules of all sheets, where the grid looks for them. */
export const createConditionalFormatsResource = (
  worksheets: readonly ReadWorksheet[]
): NonNullable<IWorkbookData["resources"]>[number] => ({
  name: "SHEET_CONDITIONAL_FORMATTING_PLUGIN",
  data: JSON.stringify(
    Object.fromEntries(
      worksheets.map(({ data, conditionalFormatting }) => [data.id, conditionalFormatting.rules])
    )
  )
})
