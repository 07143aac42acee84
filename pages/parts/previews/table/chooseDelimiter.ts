export const delimiters: readonly string[] = [",", ";", "\t", "|"]

/** What parts the fields: many programs write a semicolon where the comma stands in numbers. */
export function chooseDelimiter(path: string, text: string): string {
  if (/\.tsv$/i.test(path)) return "\t"
  const firstLine = /^.{0,10000}/.exec(text)![0].replace(/"[^"]*"/g, "")
  const counts = delimiters.map((delimiter) => firstLine.split(delimiter).length)
  return delimiters[counts.indexOf(Math.max(...counts))]!
}
