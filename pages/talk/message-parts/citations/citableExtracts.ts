import type { MessageReference } from "#shared/records/chat/index.ts"
import { truncateText } from "./truncateText.ts"

/** The passages of a source that a citation can show, each of at most `maxWords` words. */
export function getCitableExtracts(
  { snippets }: MessageReference,
  maxWords: number
): readonly string[] {
  const spans = deduplicateSnippets(snippets ?? []).flatMap((snippet) =>
    getSpansFromText(snippet, maxWords)
  )
  return [...new Set(spans)]
}

/** The longest first, without those that stand in another one. */
export function deduplicateSnippets(snippets: readonly string[]): readonly string[] {
  const kept: string[] = []
  for (const snippet of snippets.toSorted((a, b) => b.length - a.length)) {
    if (!kept.some((longer) => longer.includes(snippet))) kept.push(snippet)
  }
  return kept
}

const sentences = new Intl.Segmenter(undefined, { granularity: "sentence" })

/** A sentence each. A long one is cut. */
function getSpansFromText(text: string, maxWords: number): readonly string[] {
  const spans: string[] = []
  for (const { segment } of sentences.segment(text)) {
    for (let rest = segment.trim(); rest;) {
      const span = truncateText(rest, maxWords)
      spans.push(span)
      rest = rest.slice(span.length).trimStart()
    }
  }
  return spans
}
