/** A text as the search reads it. */
export interface SearchText {
  /** "Réduire" is found by "reduire". */
  readonly text: string
  readonly words: readonly string[]
}

/** Reads query and settings alike. */
export function readSearchText(original: string): SearchText {
  const text = normalizeSearchText(original)
  return { text, words: wordsOf(text) }
}

function normalizeSearchText(text: string): string {
  return text.normalize("NFKD").replaceAll(/\p{M}/gu, "").toLowerCase()
}

function wordsOf(text: string): string[] {
  return text.split(/[^\p{L}\p{N}]+/u).filter(Boolean)
}
