import type { HighlightPart } from "../../../parts/markdown/index.ts"

// Private characters: no message holds them.
const MATCH_START = "\uE0F0"
const MATCH_END = "\uE0F1"

/** A piece of a message as plain text, with what was found in it. The service marks that with "<b>". */
export function splitMessageSearchPreview(highlight: string): readonly HighlightPart[] {
  const text = highlight
    .replaceAll("<b>", MATCH_START)
    .replaceAll("</b>", MATCH_END)
    .replaceAll(/<\/?think>/g, " ")
    .replaceAll(/!?\[([^\]]*)\]\([^)]*\)/g, "$1")
    .replaceAll(/^[ \t]*(?:#{1,6}|>|[-*+]|\d+\.)[ \t]+/gm, "")
    .replaceAll(/```\w*|\*+|__|~~|`/g, "")
    .replaceAll(/\s+/g, " ")
    .trim()
  return text.split(MATCH_END).flatMap((piece) => {
    const [plain = "", found = ""] = piece.split(MATCH_START, 2)
    return [part(plain, false), part(found, true)].filter(({ text }) => text !== "")
  })
}

const part = (text: string, isHighlighted: boolean): HighlightPart => ({ isHighlighted, text })
