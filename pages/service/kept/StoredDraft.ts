/** What was typed in a chat and not sent, as texts that any later version can look at. */
export interface StoredDraft {
  /** JSON of an `EditorContent`. */
  readonly serializedMessage: string
  /** JSON of the files that went with it. */
  readonly serializedFiles: string
  /** JSON of the remarks that went with it, if there were any. */
  readonly serializedAnnotations?: string
  /** JSON of the comments on documents and answers that went with it, if there were any. */
  readonly serializedReviewComments?: string
  /** In milliseconds since 1970. */
  readonly updatedAt?: number
  /** Read, and never written: an older version kept it for the person, whatever the organization. */
  readonly isUnclaimed?: true
}

export type DraftsByChat = Readonly<Record<string, StoredDraft>>

export const MAX_PERSISTED_DRAFT_MESSAGES = 50

/** Coding has drafts of several kinds, and none of them drives out another: "code new …". */
const kindOf = (name: string): string => /^code \w+(?= )/.exec(name)?.[0] ?? ""

/** Of each kind the drafts that were changed last, the newest at the end. */
export function keepMostRecentDrafts(drafts: DraftsByChat, limit: number): DraftsByChat {
  const entries = Object.entries(drafts)
  if (limit <= 0) return {}
  if (entries.length <= limit) return drafts
  const byAge = entries.toSorted(([, a], [, b]) => (a.updatedAt ?? 0) - (b.updatedAt ?? 0))
  const kinds = Map.groupBy(byAge, ([name]) => kindOf(name))
  return Object.fromEntries([...kinds.values()].flatMap((kind) => kind.slice(-limit)))
}
