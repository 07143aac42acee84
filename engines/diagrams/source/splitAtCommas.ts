/** The parts between commas, but for those in quotes. */
export function splitAtCommas(text: string): readonly string[] {
  const parts: string[] = []
  let start = 0
  let isQuoted = false
  for (let at = 0; at <= text.length; at++) {
    if (text[at] === '"') isQuoted = !isQuoted
    if (at < text.length && (isQuoted || text[at] !== ",")) continue
    parts.push(text.slice(start, at).trim())
    start = at + 1
  }
  return parts
}
