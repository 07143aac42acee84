/*
 * What CommonMark means by white space. Indents, blank lines and the ends of lines, headings and cells are
 * made of spaces and tabs: these functions know nothing else. Beside a marker and around an address any
 * Unicode white space counts: `isWhitespaceCharacter`, or `\s` in a pattern.
 */

/** The index of the first character from `index` on that is neither space nor tab. */
export function skipSpaces(text: string, index: number): number {
  let end = index
  while (isSpaceOrTab(text.charCodeAt(end))) end++
  return end
}

/** The end of the text before `end` without the spaces and tabs that it ends in. */
export function skipSpacesBefore(text: string, end: number, startIndex = 0): number {
  let start = end
  while (start > startIndex && isSpaceOrTab(text.charCodeAt(start - 1))) start--
  return start
}

/** Nothing but spaces and tabs follow from `index` on. */
export function isBlank(text: string, index = 0): boolean {
  return skipSpaces(text, index) >= text.length
}

export function trimSpaces(text: string): string {
  const start = skipSpaces(text, 0)
  return text.slice(start, skipSpacesBefore(text, text.length, start))
}

function isSpaceOrTab(code: number): boolean {
  return code === 32 || code === 9
}
