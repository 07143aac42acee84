/*
 * Turns the time left before a chat's deletion into a short line of text, with the exact date on
 * hover. A clock that ticks each minute moves it from days to hours to the end without a reload.
 */
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { useFormatter, useNow, useTranslations } from "../../../base/i18n/index.ts"
import { getChatRetentionExpiration } from "./getChatRetentionExpiration.ts"

const MINUTE_MS = 60_000

export interface RetentionNoticeProps {
  readonly expiresAt: Date
}

/** Says that a chat will soon be gone, while there is time to keep something of it. */
export function RetentionNotice({ expiresAt }: RetentionNoticeProps) {
  const t = useTranslations("Chat.header.retention")
  const format = useFormatter()
  const now = useNow({ updateInterval: MINUTE_MS })
  const expiration = getChatRetentionExpiration({ expiresAt, now })
  // Nothing is shown while the end is beyond the warning threshold.
  if (!expiration) return null
  const date = format.dateTime(expiration.expiresAt, { dateStyle: "long", timeStyle: "short" })
  // Statuses other than days double as translation keys, so a new status needs a message of the
  // same name.
  return (
    <SivoTypographySpan
      size="sm"
      variant="muted"
      title={t("reason", { date })}
      className="truncate"
    >
      {expiration.status === "days"
        ? t("days", { days: expiration.daysRemaining })
        : t(expiration.status)}
    </SivoTypographySpan>
  )
}
