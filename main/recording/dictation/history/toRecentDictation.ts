import type { RecentDictation } from "#shared/desktop/dictation/index.ts"
import type { DictationEntry } from "./DictationEntry.ts"
import { FAILED_AUDIO_TTL_MS } from "./pruneEntries.ts"

/** As menus and the overlay know it. */
export const toRecentDictation = ({
  id,
  text,
  durationMs,
  createdAtMs
}: DictationEntry): RecentDictation =>
  text === null
    ? {
        _tag: "Failed",
        id,
        durationMs: durationMs ?? 0,
        keptUntilMs: createdAtMs + FAILED_AUDIO_TTL_MS
      }
    : { _tag: "Transcribed", id, text }
