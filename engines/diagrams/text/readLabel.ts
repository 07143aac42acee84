/*
 * Splits a label's source into lines of styled runs by walking through the marks it finds and
 * adding the text between them. One number holds the current style; it carries on across line
 * breaks and is no stack, so one closing tag ends its style however often that was opened.
 * Entities are decoded only after the split, so `#lt;b#gt;` shows as text instead of acting as a
 * tag.
 */
import { decodeEntities } from "./decodeEntities.ts"
import type { TextLine, TextRun } from "./Label.ts"
import { TextStyle } from "./TextStyle.ts"

const tags: Readonly<Record<string, number>> = {
  b: TextStyle.bold,
  strong: TextStyle.bold,
  i: TextStyle.italic,
  em: TextStyle.italic,
  code: TextStyle.mono,
  tt: TextStyle.mono,
  u: TextStyle.underline,
  ins: TextStyle.underline,
  s: TextStyle.strike,
  del: TextStyle.strike
}

const pieces = /<br\s*\/?>|\\n|\n|<(\/?)([a-z]\w*)\b[^<>]*>|\bfa[a-z]?:fa-([a-z\d-]+)/gi
/**
 * `**` and `__` come before the single marks, or they would be read as two of them. A single `_`
 * inside a word, as in `snake_case`, is left alone.
 */
const markdownPieces =
  /<br\s*\/?>|\\n|\n|<(\/?)([a-z]\w*)\b[^<>]*>|\bfa[a-z]?:fa-([a-z\d-]+)|\*\*|__|\*|_(?!\w)|(?<!\w)_|`/gi
const markers: Readonly<Record<string, number>> = {
  "**": TextStyle.bold,
  __: TextStyle.bold,
  "*": TextStyle.italic,
  _: TextStyle.italic,
  "`": TextStyle.mono
}

/**
 * Reads a label's text: line breaks, the tags that style text, icons and entities. Other tags vanish.
 * A text in backticks is markdown.
 */
export function readLabel(source: string): readonly TextLine[] {
  const isMarkdown = source.length > 1 && source.startsWith("`") && source.endsWith("`")
  const text = isMarkdown ? source.slice(1, -1) : source
  const lines: TextRun[][] = [[]]
  let style = 0
  let end = 0
  const add = (part: string, icon?: string) => {
    const run = { text: decodeEntities(part), style }
    if (icon) lines.at(-1)!.push({ ...run, icon })
    else if (part) lines.at(-1)!.push(run)
  }
  for (const found of text.matchAll(isMarkdown ? markdownPieces : pieces)) {
    const [piece, closing, tag, icon] = found
    // Before the style changes: this text still belongs to the old one.
    add(text.slice(end, found.index))
    end = found.index + piece.length
    const marker = markers[piece]
    if (icon) add("", icon.toLowerCase())
    else if (marker) style ^= marker
    else if (!tag || tag.toLowerCase() === "br") lines.push([])
    else if (closing) style &= ~(tags[tag.toLowerCase()] ?? 0)
    else style |= tags[tag.toLowerCase()] ?? 0
  }
  add(text.slice(end))
  return lines
}
