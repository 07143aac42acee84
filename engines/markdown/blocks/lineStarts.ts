/** The line without its indent is a horizontal rule. */
export function isThematicBreak(text: string): boolean {
  return /^(?:(?:\*[ \t]*){3,}|(?:-[ \t]*){3,}|(?:_[ \t]*){3,})$/.test(text)
}

/** The heading depth that an underline gives: 1 for "=", 2 for "-". */
export function parseSetextUnderlineMarker(text: string): 1 | 2 | null {
  if (!/^(?:=+|-+)[ \t]*$/.test(text)) return null
  return text.startsWith("=") ? 1 : 2
}

export interface ListMarker {
  readonly ordered: boolean
  readonly start: number | null
  /** "-", "+", "*", "." or ")": another one begins another list. */
  readonly delimiter: string
  readonly length: number
}

/** The list marker at the start of `text`; white space or the end of the line follows it. */
export function parseListMarker(text: string): ListMarker | null {
  const match = /^(?:[-+*]|(\d{1,9})[.)])(?=[ \t]|$)/.exec(text)
  if (!match) return null
  const [marker, digits] = match
  return {
    ordered: digits !== undefined,
    start: digits === undefined ? null : Number(digits),
    delimiter: marker.slice(-1),
    length: marker.length
  }
}

/** The "[ ]" or "[x]" before the text of a task. */
export function parseTaskListMarker(text: string): { checked: boolean; text: string } | null {
  const match = /^\[([ xX])\](?:[ \t]|$)/.exec(text)
  return match && { checked: match[1] !== " ", text: text.slice(match[0].length) }
}

/**
 * While no other text has come, a line of this could still become a list item, a rule, an underline
 * or a fence.
 */
export function isAmbiguousStandaloneOpenParagraphText(text: string): boolean {
  const candidate = text.replace(/[ \t]/g, "")
  return (
    candidate.length <= 10 &&
    (/^\d+[.)]?$/.test(candidate) || /^(?:[-+*=_`~]|([-=*_`~])\1)$/.test(candidate))
  )
}
