const MS_PER_MINUTE = 60_000
const MS_PER_DAY = 24 * 60 * MS_PER_MINUTE

/** So many days before a chat goes, its reader learns of it. */
const RETENTION_WARNING_THRESHOLD_DAYS = 7

export type ChatRetentionExpiration =
  | { readonly status: "soon" | "less_than_one_day"; readonly expiresAt: Date }
  | { readonly status: "days"; readonly daysRemaining: number; readonly expiresAt: Date }

export interface ChatRetention {
  /** When the organization's rules delete the chat. */
  readonly expiresAt: Date | null | undefined
  readonly now?: Date
  readonly warningThresholdDays?: number
}

/** What to say of a chat's end; null while that is far away. */
export function getChatRetentionExpiration({
  expiresAt,
  now = new Date(),
  warningThresholdDays = RETENTION_WARNING_THRESHOLD_DAYS
}: ChatRetention): ChatRetentionExpiration | null {
  if (!expiresAt) return null
  const remainingMs = expiresAt.getTime() - now.getTime()
  if (remainingMs > warningThresholdDays * MS_PER_DAY) return null
  if (remainingMs < MS_PER_MINUTE) return { status: "soon", expiresAt }
  if (remainingMs < MS_PER_DAY) return { status: "less_than_one_day", expiresAt }
  return { status: "days", daysRemaining: Math.round(remainingMs / MS_PER_DAY), expiresAt }
}
