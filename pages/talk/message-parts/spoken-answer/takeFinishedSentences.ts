/** The sentences of a text. The last one counts when its end is there, or nothing will follow. */
export function takeFinishedSentences(
  text: string,
  locale: string,
  isDone: boolean
): readonly string[] {
  const segmenter = new Intl.Segmenter(locale, { granularity: "sentence" })
  const segments = [...segmenter.segment(text.trimEnd())]
  // Whatever follows could still belong to it: "3." may become "3.5 litres".
  if (!isDone) segments.pop()
  return segments.map(({ segment }) => segment.trim()).filter(Boolean)
}
