export const MAX_DICTATION_VOCABULARY_ENTRIES = 200
/** In characters. */
export const MAX_DICTATION_VOCABULARY_ENTRY_LENGTH = 64

/** Each word once, however it is written first. What is too long goes; cut, it would be another word. */
export function normalizeDictationVocabulary(
  entries: readonly string[],
  maxEntries = MAX_DICTATION_VOCABULARY_ENTRIES
): string[] {
  const kept = new Map<string, string>()
  for (const entry of entries) {
    if (kept.size >= maxEntries) break
    const term = entry.trim()
    const key = term.toLowerCase()
    if (term && term.length <= MAX_DICTATION_VOCABULARY_ENTRY_LENGTH && !kept.has(key)) {
      kept.set(key, term)
    }
  }
  return [...kept.values()]
}
