import { SUMMARY_CITATION_SCHEME } from "./citationAddress.ts"

/** No Markdown has it: its readers replace this character. */
const REMOVED_CITATION_LINK_MARKER = "\0"

/** With its brackets, right behind a label. Nothing that the service writes is longer. */
const citationDestination = new RegExp(
  String.raw`\(\s*<?${SUMMARY_CITATION_SCHEME}[^)]{0,200}\)`,
  "iy"
)

/** The summary for other programs, which know nothing of the transcript behind it. */
export function stripSummaryCitationLinksFromMarkdown(summaryMarkdown: string): string {
  const ranges = findSummaryCitationLinkRanges(summaryMarkdown)
  if (ranges.length === 0) return summaryMarkdown
  let end = 0
  let marked = ""
  for (const range of ranges) {
    marked += summaryMarkdown.slice(end, range.start) + REMOVED_CITATION_LINK_MARKER
    end = range.end
  }
  return normalizeRemovedCitationLinkWhitespace(marked + summaryMarkdown.slice(end))
}

interface Range {
  readonly start: number
  readonly end: number
}

/** One pass, so that a text full of open brackets takes no longer than another. */
function findSummaryCitationLinkRanges(markdown: string): readonly Range[] {
  const ranges: Range[] = []
  const openBrackets: number[] = []
  for (let at = 0; at < markdown.length; at += 1) {
    const character = markdown[at]
    if (character === "\\") at += 1
    else if (character === "[") openBrackets.push(at)
    else if (character === "]") {
      const start = openBrackets.pop()
      citationDestination.lastIndex = at + 1
      if (start === undefined || !citationDestination.test(markdown)) continue
      // A label can hold links of its own: they go with it.
      while (ranges.length > 0 && ranges.at(-1)!.start > start) ranges.pop()
      ranges.push({ start, end: citationDestination.lastIndex })
      at = citationDestination.lastIndex - 1
    }
  }
  return ranges
}

/** Words keep one blank between them, lines their beginning, and no blank stands before a full stop. */
const normalizeRemovedCitationLinkWhitespace = (marked: string): string =>
  marked.replace(/(?<![ \t\0])[ \t]*\0[ \t\0]*/g, (gap, at: number) => {
    const isAtLineStart = at === 0 || marked[at - 1] === "\n"
    if (isAtLineStart) return gap.slice(0, gap.indexOf(REMOVED_CITATION_LINK_MARKER))
    const next = marked[at + gap.length]
    const isAtEnd = next === undefined || /[\s.,;:!?…)\]]/.test(next)
    return isAtEnd || !/[ \t]/.test(gap) ? "" : " "
  })
