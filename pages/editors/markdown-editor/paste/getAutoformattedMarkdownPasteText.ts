import { longestRun } from "../../rich-text/index.ts"
import { detectPastedCodeLanguage, JUDGED_LENGTH } from "./detectPastedCodeLanguage.ts"
import { findFrontMatterEnd } from "./findFrontMatterEnd.ts"

/** The markdown that a pasted text is meant as, or null to paste it as it comes. */
export function getAutoformattedMarkdownPasteText(
  clipboardData: Pick<DataTransfer, "getData"> | null
): string | null {
  const text = (clipboardData?.getData("text/plain") ?? "").replace(/\r\n?/g, "\n")
  if (!text.trim()) return null
  const converted = convertLeadingFrontmatterToCodeBlock(text)
  if (converted !== text) return converted
  // Paragraphs, lists and tables of other programs say what they are. Their plain text only looks like markdown.
  const isFormatted = /<(?:p|h[1-6]|li|td)\b/i.test(clipboardData?.getData("text/html") ?? "")
  if (shouldAutoformatPastedMarkdown(text, isFormatted)) return text
  if (isFormatted) return null
  const language = detectPastedCodeLanguage(text)
  return language === null ? null : wrapPastedCodeBlock(text, language)
}

export function convertLeadingFrontmatterToCodeBlock(text: string): string {
  const lines = text.split("\n")
  const end = findFrontMatterEnd(lines)
  if (end === null) return text
  const rest = lines.slice(end + 1).join("\n")
  return ["```yaml", ...lines.slice(1, end), "```", ...(rest ? [rest] : [])].join("\n")
}

/** Signs that nobody types by chance. A single star or dash may be one of a formula or a log. */
const markdownSigns = [
  /^#{1,6}\s+\S/m,
  /^(?:```|~~~)/m,
  /^[ \t]*[-*+][ \t]+\[[ xX]\]\s/m,
  /^>\s+\S/m,
  /^[ \t]*\|?[ \t]*:?-{3,}:?[ \t]*(?:\|[ \t]*:?-{3,}:?[ \t]*)+\|?[ \t]*$/m,
  /\[[^\]\n]+\]\([^)\s]+\)/,
  /\*\*\S(?:[^*\n]*\S)?\*\*/,
  /^\$\$/m
]

/** Other programs also write lists so. */
const listSign = /^[ \t]*(?:[-*+]|\d+[.)])[ \t]+\S.*\n[ \t]*(?:[-*+]|\d+[.)])[ \t]+\S/m

/** Headings of markdown are comments in many languages, so code is looked for first. */
function shouldAutoformatPastedMarkdown(text: string, isFormatted: boolean): boolean {
  const outsideOfCode = text.slice(0, JUDGED_LENGTH).replace(/^(```|~~~)[\s\S]*?^\1/gm, "$1")
  const signs = isFormatted ? markdownSigns : [...markdownSigns, listSign]
  const hasSign = signs.some((sign) => sign.test(outsideOfCode))
  const language = hasSign && !/^(?:```|~~~)/m.test(text) ? detectPastedCodeLanguage(text) : null
  return hasSign && !language
}

function wrapPastedCodeBlock(text: string, language: string): string {
  const fence = "`".repeat(Math.max(3, longestRun(text, "`") + 1))
  return `${fence}${language}\n${text.replace(/\n$/, "")}\n${fence}`
}
