/** For positive numbers, negative ones, zero, and texts. There is always one section at least. */
export function splitNumberFormatSections(formatCode: string): readonly string[] {
  const sections: string[] = []
  let start = 0
  let isQuoted = false
  for (let at = 0; at < formatCode.length; at++) {
    const character = formatCode[at]
    if (character === "\\" && !isQuoted) at++
    else if (character === '"') isQuoted = !isQuoted
    else if (character === ";" && !isQuoted) {
      sections.push(formatCode.slice(start, at))
      start = at + 1
    }
  }
  return [...sections, formatCode.slice(start)]
}
