/** The pieces of a table's line as they are written: a sign after a backslash parts nothing. */
export const splitWrittenTableCells = (line: string): string[] => line.split(/(?<!\\)\|/)

/** The same as texts. Outer signs give an empty first and last piece. */
export const splitUnescapedTableCells = (line: string): string[] =>
  splitWrittenTableCells(line).map((piece) => piece.replaceAll("\\|", "|"))
