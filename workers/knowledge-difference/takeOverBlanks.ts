/** The old text with the new one's white space in every line that differs in nothing else. */
export function takeOverBlanks(oldContent: string, newContent: string): string {
  const newLines = new Map(splitLines(newContent).map((line) => [collapse(line), line]))
  return splitLines(oldContent)
    .map((line) => newLines.get(collapse(line)) ?? line)
    .join("")
}

const splitLines = (text: string): readonly string[] => text.match(/.*\n|.+$/g) ?? []

const collapse = (line: string): string => line.trim().replace(/\s+/g, " ")
