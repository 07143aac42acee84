/**
 * The text without its markdown marks, for a line in a notification. Each step reads the text once,
 * whatever stands in it: a reply is somebody else's text, and this runs in the main process.
 */
export function stripMarkdown(markdown: string): string {
  const withoutFences = markdown.replace(/```[\s\S]*?```/g, " ").replace(/```.*\n?/g, " ")
  const withoutLinks = replaceLinks(
    replaceLinks(withoutFences, "![", () => " "),
    "[",
    (label) => label
  )
  const withoutLineMarks = withoutLinks
    .replace(/^[ \t]{0,3}#{1,6}[ \t]+/gm, "")
    .replace(/^[ \t]{0,3}>[ \t]?/gm, "")
    .replace(/^[ \t]{0,3}(?:[-*_][ \t]*){3,}$/gm, " ")
    .replace(/^\s*[-*+][ \t]+|[\n\r\u2028\u2029]\s*(?:[-*+][ \t]+)?/g, replaceMarker)
    .replace(/^\s*\d{1,3}[.)][ \t]+|[\n\r\u2028\u2029]\s*(?:\d{1,3}[.)][ \t]+)?/g, replaceMarker)
  return withoutLineMarks
    .replace(/\*\*([^*]+)\*\*/g, "$1")
    .replace(/\*(?!\s)([^*\n]+?)(?<!\s)\*/g, "$1")
    .replace(/__([^_]+)__/g, "$1")
    .replace(/~~([^~]+)~~/g, "$1")
    .replace(/`([^`\n]+)`/g, "$1")
}

/**
 * A list marker and all white space before it, from the first line that begins there, become one
 * space. White space is taken whole, with or without a marker behind it, so none is read twice.
 */
function replaceMarker(found: string, offset: number): string {
  if (!/\S/.test(found)) return found
  return offset === 0 ? " " : `${found.charAt(0)} `
}

/** Replaces `[label](target)`, or the same behind another opening, by what `toText` makes of its label. */
function replaceLinks(text: string, opening: string, toText: (label: string) => string): string {
  const nextBracket = makeFinder(text, "]")
  const nextParenthesis = makeFinder(text, ")")
  let result = ""
  let written = 0
  let start = text.indexOf(opening)
  while (start >= 0) {
    const labelStart = start + opening.length
    const labelEnd = nextBracket(labelStart)
    if (labelEnd < 0) break
    const end = text[labelEnd + 1] === "(" ? nextParenthesis(labelEnd + 2) : -1
    if (end < 0) {
      start = text.indexOf(opening, start + 1)
      continue
    }
    result += text.slice(written, start) + toText(text.slice(labelStart, labelEnd))
    written = end + 1
    start = text.indexOf(opening, written)
  }
  return result + text.slice(written)
}

/** Finds a sign from rising places on, and passes each part of the text only once. */
function makeFinder(text: string, sign: string): (from: number) => number {
  let found = text.indexOf(sign)
  return (from) => {
    if (found >= 0 && found < from) found = text.indexOf(sign, from)
    return found
  }
}
