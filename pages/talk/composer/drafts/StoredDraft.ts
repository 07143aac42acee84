/** What was typed in a chat and not sent, as texts that any later version can look at. */
export interface StoredDraft {
  /** JSON of an `EditorContent`. */
  readonly serializedMessage: string
  /** JSON of the files that went with it. */
  readonly serializedFiles: string
  /** In milliseconds since 1970. */
  readonly updatedAt?: number
  /** Read, and never written: an older version kept it for the person, whatever the organization. */
  readonly isUnclaimed?: true
}

export type DraftsByChat = Readonly<Record<string, StoredDraft>>

export const MAX_PERSISTED_DRAFT_MESSAGES = 50

/** The drafts that were changed last, the newest at the end. */
export function keepMostRecentDrafts(drafts: DraftsByChat, limit: number): DraftsByChat {
  const entries = Object.entries(drafts)
  if (limit <= 0) return {}
  if (entries.length <= limit) return drafts
  const byAge = entries.toSorted(([, a], [, b]) => (a.updatedAt ?? 0) - (b.updatedAt ?? 0))
  return Object.fromEntries(byAge.slice(-limit))
}
