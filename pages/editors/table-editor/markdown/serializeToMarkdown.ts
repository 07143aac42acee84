import type { TableAlignment, TableData } from "../table/TableData.ts"

const rulers: Readonly<Record<TableAlignment, string>> = {
  left: ":--",
  center: ":-:",
  right: "--:"
}

/** A table as markdown. Without rows its header stays. */
export function serializeToMarkdown({ columns, rows }: TableData): string {
  if (columns.length === 0) return ""
  const ruler = columns.map(({ alignment }) => (alignment ? rulers[alignment] : "---"))
  const texts = [columns.map(({ name }) => name), ...rows].map((cells) => cells.map(escapeCell))
  return texts
    .toSpliced(1, 0, ruler)
    .map((cells) => `| ${cells.join(" | ")} |`)
    .join("\n")
}

/** A cell is a part of one line. */
export const escapeCell = (text: string): string =>
  text.replaceAll("|", "\\|").replace(/\r\n?|\n/g, "<br>")
