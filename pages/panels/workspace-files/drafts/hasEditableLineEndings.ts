const CR = 13
const LF = 10

/**
 * Whether an editor, which ends all lines in one way, gives each line of the text back as it was: all end in
 * LF, or all in CRLF.
 */
export function hasEditableLineEndings(text: string): boolean {
  // Most texts, and at each key.
  if (!text.includes("\r")) return true
  let style: "lf" | "crlf" | null = null
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    if (code !== CR && code !== LF) continue
    if (code === CR && text.charCodeAt(index + 1) !== LF) return false
    const found = code === CR ? "crlf" : "lf"
    if (style !== null && style !== found) return false
    style = found
    if (code === CR) index++
  }
  return true
}
