import type { DictationEntry } from "./DictationEntry.ts"

/** Long enough to come back from a holiday. People read until when beside the entry. */
export const FAILED_AUDIO_TTL_MS = 14 * 24 * 60 * 60 * 1000
export const MAX_ENTRIES = 20

/** What stays of a history, the latest first, and the ids of what goes. */
export function pruneEntries(
  entries: readonly DictationEntry[],
  nowMs: number
): { readonly kept: readonly DictationEntry[]; readonly dropped: readonly string[] } {
  const isFresh = ({ text, createdAtMs }: DictationEntry): boolean =>
    text !== null || nowMs - createdAtMs < FAILED_AUDIO_TTL_MS
  const kept = entries.filter(isFresh).slice(0, MAX_ENTRIES)
  const ids = new Set(kept.map(({ id }) => id))
  return { kept, dropped: entries.flatMap(({ id }) => (ids.has(id) ? [] : id)) }
}
