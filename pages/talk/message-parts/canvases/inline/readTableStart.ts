import type { Table } from "#engines/markdown/index.ts"
import { serializeMarkdownTableToMarkdown } from "../../../../parts/markdown/index.ts"
import { chooseDelimiter, readDelimitedRows } from "../../../../parts/previews/index.ts"

/** More than a card has room for, so that it says that there are more. */
const MOST_ROWS = 15
const MOST_COLUMNS = 50
const MOST_CHARACTERS = 40_000

/** The first rows of a table as markdown. Assistants write tables as markdown or as CSV. */
export function readTableStart(text: string): string {
  if (text.trimStart().startsWith("|")) return text
  const start = text.slice(0, MOST_CHARACTERS)
  const rows: Table["children"][number][] = []
  for (const { fields } of readDelimitedRows(start, chooseDelimiter("", start), MOST_COLUMNS)) {
    rows.push({
      type: "tableRow",
      children: fields.map(({ value }) => ({
        type: "tableCell",
        children: [{ type: "text", value }]
      }))
    })
    if (rows.length === MOST_ROWS) break
  }
  return serializeMarkdownTableToMarkdown({ type: "table", align: [], children: rows })
}
