import { parseDollarInlineMath } from "#engines/markdown/index.ts"

/** Files know HTML, formulas and headings with a line below them, messages know `++underlined++`. */
export type MarkdownDialect = "message" | "file"

/** Where a text stands, as far as it decides what in it would be read as markdown. */
export interface TextPlace {
  readonly dialect: MarkdownDialect
  /** Nothing stands before the text on its line. */
  readonly isLineStart: boolean
  /** Nothing stands after it in its block. */
  readonly isBlockEnd: boolean
  readonly isInLink: boolean
  readonly isUnderlined: boolean
  readonly isStruck: boolean
}

/** Escapes what would be read as markdown, and nothing else: people and models read it as it stands. */
export function escapeMarkdown(text: string, place: TextPlace): string {
  const { dialect, isLineStart, isBlockEnd, isInLink, isUnderlined, isStruck } = place
  const isFile = dialect === "file"
  const escaped = text.replace(isFile ? specialInFiles : special, (run: string, offset: number) => {
    const before = text[offset - 1]
    const after = text[offset + run.length]
    switch (run[0]) {
      case "*":
        return isBlank(before) && isBlank(after) ? run : escapeAll(run)
      case "_":
        return isWord(before) && isWord(after) ? run : escapeAll(run)
      case "$":
        return typeof parseDollarInlineMath(text, offset) === "object" ? "\\$" : run
      case "+": {
        if (isFile) return run
        const canOpen = run.length > 1 && (after === undefined ? !isBlockEnd : !isBlank(after))
        return canOpen || isUnderlined ? escapeAll(run) : run
      }
      case "~": {
        const isAtEdge = (!before && !isLineStart) || (!after && !isBlockEnd)
        return run.length > 1 || isAtEdge || isStruck ? escapeAll(run) : run
      }
      case "[":
        return isInLink ? run.replace(/[[\]]/g, "\\$&") : run
      case "]":
        return isInLink || after === "(" || after === undefined ? escapeAll(run) : run
      default:
        return escapeAll(run)
    }
  })
  if (!isLineStart || (isFile && noteStart.test(text))) return escaped
  return escapeLineStart(isFile ? escaped.replace(/^\s*(=+\s*)$/, "\\$1") : escaped)
}

/** A backslash counts before a sign only, "<" and "&" before what reads as a link or an entity. */
const special =
  /\*+|_+|\++|`+|~+|\[+|\]+|\\(?=[!-/:-@[-`{-~]|$)|<(?=[a-z][a-z\d+.-]+:|[^\s<>@]+@)|&(?=#?\w+;)/gi

/** Editors of files show what refers to a note as that. */
const note = /\[\^[a-z\d-]+\](?!\()/
const noteStart = new RegExp(`^\\s*${note.source}:`, "i")
const specialInFiles = new RegExp(`${note.source}|${special.source}|<(?=[a-z/!?])|\\$`, "gi")

/** Matches what `escapeMarkdown` adds. */
export const markdownEscape = /\\([!-/:-@[-`{-~])/g

export function unescapeMarkdown(text: string): string {
  return text.replace(markdownEscape, "$1")
}

/** What opens a list, a heading, a quote, the line below a table's head or the target of links. */
function escapeLineStart(line: string): string {
  return line
    .replace(/^(\s*)(?=[-+*](?:\s|$)|#{1,6}(?:\s|$)|>|\[[^\]]*\]:|[|:-][-:|\s]*$)/, "$1\\")
    .replace(/^(\s*\d{1,9})(?=[.)](?:\s|$))/, "$1\\")
}

function escapeAll(run: string): string {
  return run.replace(/./g, "\\$&")
}

function isBlank(char: string | undefined): boolean {
  return char !== undefined && /\s/.test(char)
}

function isWord(char: string | undefined): boolean {
  return char !== undefined && /[\p{L}\p{N}]/u.test(char)
}
