/*
 * Turns a rate-limit answer into one translated text for the chat. One hook reads the limit out of
 * an unknown error and passes it to the function that the other hook builds, so a caller that
 * already holds a limit can use the second one alone. Both end in the same formatter.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { readRateLimit, type RateLimit } from "../../../service/query/index.ts"
import { formatTimeUntilReset } from "./formatTimeUntilReset.ts"

type TranslateChat = ReturnType<typeof useTranslations<"Chat">>

/** Words the service's answer that something was asked for too often. Null for any other error. */
export function useRateLimitMessage(): (error: unknown, entityName: string) => string | null {
  const buildMessage = useRateLimitMessageBuilder()
  return (error, entityName) => {
    const rateLimit = readRateLimit(error)
    return rateLimit && buildMessage(entityName, rateLimit)
  }
}

/** The entity is what was asked, such as a connector. */
export function useRateLimitMessageBuilder(): (entityName: string, rateLimit: RateLimit) => string {
  const t = useTranslations("Chat")
  return (entityName, rateLimit) => formatRateLimitMessage(t, entityName, rateLimit)
}

function formatRateLimitMessage(
  t: TranslateChat,
  name: string,
  { retryAfterSeconds, quota, windowSeconds }: RateLimit
): string {
  // Both spans are measured from the epoch instead of the clock: 90 seconds become a reset at
  // 90000 ms, seen from 0.
  const now = new Date(0)
  const span = (seconds: number): string => formatTimeUntilReset(t, new Date(1000 * seconds), now)
  // The quota sentence needs both quota and window, otherwise its slot holds false and is filtered
  // out.
  return [
    t("rate_limit.reached", { name }),
    quota !== null &&
      windowSeconds !== null &&
      t("rate_limit.quota", { quota, time: span(windowSeconds) }),
    retryAfterSeconds === null
      ? t("rate_limit.retry_later")
      : t("rate_limit.retry_after", { time: span(retryAfterSeconds) })
  ]
    .filter(Boolean)
    .join(" ")
}
