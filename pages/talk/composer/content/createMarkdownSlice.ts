import { Slice, type Node } from "prosemirror-model"
import { composerBaseSchema } from "./composerSchema.ts"
import {
  hasMarkdownFormatting,
  parseEditorContent,
  parsePlainEditorContent
} from "./parseEditorContent.ts"

/** Paragraphs merge into the text at the cursor, anything else stands by itself. */
export function createMarkdownSlice(text: string): Slice {
  return toSlice(parseEditorContent([{ type: "text", content: text }]))
}

export function createPlainSlice(text: string): Slice {
  return toSlice(parsePlainEditorContent([{ type: "text", content: text }], composerBaseSchema))
}

/** Reads markdown where somebody wrote some. Code and logs use the same signs and mean others. */
export function createPastedTextSlice(text: string): Slice {
  if (looksLikeCode(text)) return createPlainSlice(text)
  const document = parseEditorContent([{ type: "text", content: text }])
  return hasMarkdownFormatting(document) ? toSlice(document) : createPlainSlice(text)
}

function toSlice({ content }: Node): Slice {
  const isText = content.content.every(({ type }) => type.name === "paragraph")
  return new Slice(content, isText ? 1 : 0, isText ? 1 : 0)
}

/** Markdown would drop indents, the underscores of `__init__` and the stars of `a*b*c` and `lib/*`. */
function looksLikeCode(text: string): boolean {
  if (/\b__\w+__\b|\w\*\w+\*\w|\/\*|\*\//.test(text)) return true
  let isInList = false
  let isInFence = false
  return text.split("\n").some((line) => {
    if (/^\s*(?:```|~~~)/.test(line)) isInFence = !isInFence
    else if (/^(?:[-*+]|\d+[.)])\s/.test(line)) isInList = true
    else if (/^\S/.test(line)) isInList = false
    return !isInFence && !isInList && /^(?:\t| {2,})\S/.test(line)
  })
}
