import type { DictationEntry } from "./DictationEntry.ts"

/** Long enough to come back from a holiday. People read until when beside the entry. */
export const FAILED_AUDIO_TTL_MS = 14 * 24 * 60 * 60 * 1000
export const MAX_ENTRIES = 20

/**
 * What stays of a history, the latest first, and the ids of what goes. Of the texts, the last `MAX_ENTRIES`: sound that
 * isn't written down yet stays as long as people were told.
 */
export function pruneEntries(
  entries: readonly DictationEntry[],
  nowMs: number
): { readonly kept: readonly DictationEntry[]; readonly dropped: readonly string[] } {
  let texts = 0
  const kept = entries.filter(({ text, createdAtMs }) =>
    text === null ? nowMs - createdAtMs < FAILED_AUDIO_TTL_MS : texts++ < MAX_ENTRIES
  )
  const ids = new Set(kept.map(({ id }) => id))
  return { kept, dropped: entries.flatMap(({ id }) => (ids.has(id) ? [] : id)) }
}
