import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** Whose words a copy has: those of the thread itself, or of one that it has handed work to. */
export const CACHED_SPEAKERS = ["bot", "worker"] as const

/** What is known of the copy of one thread without reading it. */
export interface ThreadHistoryMeta {
  readonly key: string
  /**
   * The user in one workspace, as `service/kept` names them: the chief has the same id in all of them.
   */
  readonly account: string
  readonly userId: string
  readonly botId: string
  readonly threadId: string
  readonly speaker: (typeof CACHED_SPEAKERS)[number]
  /** Milliseconds since the epoch. */
  readonly savedAt: number
  /** In characters. */
  readonly size: number
}

export const HISTORY_CACHE_LIMITS = {
  ageMs: 30 * 24 * 60 * 60 * 1000,
  entries: 100,
  totalChars: 20_000_000
} as const

const texts = ["key", "account", "userId", "botId", "threadId"] as const
const numbers = ["savedAt", "size"] as const

/** Null for what this version can't read. */
export function readMeta(value: unknown): ThreadHistoryMeta | null {
  const isReadable =
    isRecord(value) &&
    texts.every((name) => typeof value[name] === "string") &&
    numbers.every((name) => typeof value[name] === "number") &&
    CACHED_SPEAKERS.some((speaker) => speaker === value["speaker"])
  return isReadable ? (value as unknown as ThreadHistoryMeta) : null
}

/**
 * The keys of copies that have to go: those of other users, and of this one what is old, and the oldest where
 * there is too much. Once it is too much, all that is older goes, too.
 */
export function evictions(
  metas: readonly ThreadHistoryMeta[],
  userId: string,
  now: number,
  { ageMs, entries, totalChars }: HistoryCacheLimits = HISTORY_CACHE_LIMITS
): string[] {
  const candidates = metas
    .filter((meta) => meta.userId === userId && now - meta.savedAt <= ageMs)
    .toSorted((one, other) => other.savedAt - one.savedAt)
  const kept = new Set<string>()
  let total = 0
  for (const { key, size } of candidates.slice(0, entries)) {
    total += size
    if (total <= totalChars) kept.add(key)
  }
  return metas.flatMap(({ key }) => (kept.has(key) ? [] : key))
}

export type HistoryCacheLimits = Readonly<Record<keyof typeof HISTORY_CACHE_LIMITS, number>>
