export type Newline = "\n" | "\r\n"

/** A lone carriage return is a letter like any other. */
export function toLf(text: string): string {
  return text.replaceAll("\r\n", "\n")
}

/** For text without any "\r\n". */
export function fromLf(text: string, newline: Newline): string {
  return newline === "\n" ? text : text.replaceAll("\n", newline)
}

/** The line break that the text uses most, and the short one when it uses both alike. Null without any. */
export function dominantNewline(text: string): Newline | null {
  let long = 0
  let short = 0
  for (let at = text.indexOf("\n"); at !== -1; at = text.indexOf("\n", at + 1)) {
    if (text[at - 1] === "\r") long++
    else short++
  }
  if (long + short === 0) return null
  return long > short ? "\r\n" : "\n"
}
