/**
 * Turns times into the words and dates shown beside chats, and sorts chats into days. One
 * formatter counts elapsed time in full units, the other goes by calendar days. Days are told
 * apart by a key made from the user's local date, which the grouping and the check for today and
 * yesterday share, so both agree on where a day ends.
 */
type TimeStyle = "long" | "short" | "narrow"

/**
 * One formatter for each pair of locale and style, kept as long as the page lives.
 */
const formatters = new Map<string, Intl.RelativeTimeFormat>()

/** Making one takes longer than using it a hundred times. */
function relativeFormatter(locale: string, style: TimeStyle): Intl.RelativeTimeFormat {
  const key = `${locale} ${style}`
  const known = formatters.get(key)
  if (known) return known
  // With "auto" the formatter may use words in place of numbers: in English, one day back is
  // "yesterday".
  const made = new Intl.RelativeTimeFormat(locale, { style, numeric: "auto" })
  formatters.set(key, made)
  return made
}

/** How long ago something was; its date when that is a month or more. Times in ms since 1970. */
export function formatRelativeTime(
  timestamp: number,
  locale: string,
  now = Date.now(),
  style: TimeStyle = "long"
): string {
  // Negative numbers mean the past to the formatter. The sign is kept apart so that rounding down
  // works on the bare distance: 90 seconds ago becomes 1 minute, then -1.
  const sign = now >= timestamp ? -1 : 1
  const seconds = Math.floor(Math.abs(now - timestamp) / 1000)
  const minutes = Math.floor(seconds / 60)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  const formatter = relativeFormatter(locale, style)
  if (seconds < 60) return formatter.format(sign * seconds, "second")
  if (minutes < 60) return formatter.format(sign * minutes, "minute")
  if (hours < 24) return formatter.format(sign * hours, "hour")
  // These are full spans of 24 hours: 20 hours ago stays in hours even if it was on the day
  // before, and 36 hours ago is one day. From 30 days on, the date is given.
  if (days < 30) return formatter.format(sign * days, "day")
  return new Date(timestamp).toLocaleDateString(locale)
}

export interface ArticleDateOptions {
  /** With the time of day, or without. */
  readonly format?: "long" | "short"
  /** The word for yesterday. Without one its date stands there. */
  readonly yesterdayTranslation?: string | null
  /** The page's own language when absent. */
  readonly locale?: string | undefined
}

export function formatArticleDate(
  createdAt: Date,
  {
    format = "long",
    yesterdayTranslation = null,
    locale = document.documentElement.lang || undefined
  }: ArticleDateOptions = {}
): string {
  const now = new Date()
  // Day 0 of a month is the last day of the one before, so this also holds on the first of a month
  // or a year.
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)
  const time = createdAt.toLocaleTimeString(locale, { hour: "numeric", minute: "numeric" })
  const dayAndMonth = { day: "2-digit", month: "2-digit" } as const
  const isLong = format === "long"

  // For today the time alone is given, in the short format as well.
  if (isSameDay(createdAt, now)) return time
  if (yesterdayTranslation !== null && isSameDay(createdAt, yesterday)) {
    return isLong ? `${yesterdayTranslation}, ${time}` : yesterdayTranslation
  }
  // Only the long format leaves out the current year; the short one has no time and always names
  // the year.
  if (isLong && createdAt.getFullYear() === now.getFullYear()) {
    return `${createdAt.toLocaleDateString(locale, dayAndMonth)} ${time}`
  }
  const date = createdAt.toLocaleDateString(locale, { ...dayAndMonth, year: "numeric" })
  return isLong ? `${date} ${time}` : date
}

/**
 * The key has no leading zeros, as in "2024-3-9". It serves to compare days for equality, and
 * would sort wrongly as text.
 */
const isSameDay = (left: Date, right: Date): boolean =>
  getCmdkChatDateKey(left) === getCmdkChatDateKey(right)

/** The day where the user is. */
export const getCmdkChatDateKey = (date: Date): string =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()].join("-")

export interface RecentChat {
  readonly updatedAt: Date
}

export interface ChatDateGroup<Chat> {
  readonly key: string
  /** Of its first chat. */
  readonly date: Date
  readonly chats: readonly Chat[]
}

export function groupRecentChatsByDate<Chat extends RecentChat>(
  chats: readonly Chat[]
): readonly ChatDateGroup<Chat>[] {
  // Chats of one day come together even if they are apart in the list. Neither groups nor chats
  // are sorted here, so the caller's order decides both.
  const groups = Map.groupBy(chats, ({ updatedAt }) => getCmdkChatDateKey(updatedAt))
  // A group exists only once a chat has fallen into it, so there is a first one.
  return [...groups].map(([key, chats]) => ({ key, date: chats[0]!.updatedAt, chats }))
}
