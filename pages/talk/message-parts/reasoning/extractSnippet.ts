/** In characters, without the spaces between the words. */
const MAX_SNIPPET_LENGTH = 80

/** A few words from the last finished sentence of a thought that still grows. */
export function extractSnippet(text: string): string | null {
  const sentences = text.split(/\n|\.(?=\s|$)/).filter(({ length }) => length > 1)
  // The last one may still be being written.
  const sentence = sentences.at(-2) ?? sentences[0]
  if (sentence === undefined) return null
  let snippet = ""
  for (const word of sentence.split(" ")) {
    if (word === "$" || snippet.length + word.length > MAX_SNIPPET_LENGTH) continue
    snippet = snippet ? `${snippet} ${word}` : word
  }
  return cleanSnippet(snippet) || null
}

/** Formulas lose their dollars, amounts keep them. */
const cleanSnippet = (snippet: string): string =>
  snippet
    .replaceAll("*", "")
    .replaceAll(/\$(?!\d)/g, "")
    .replace(/^\s+[,;-]+/, "")
    .trim()
