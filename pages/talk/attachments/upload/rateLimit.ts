import type { SuperJSONResult } from "superjson"
import { transformer } from "#shared/service/transformer.ts"
import { readRateLimit, type RateLimit } from "../../../service/query/index.ts"
import type { TranslateChat } from "../TranslateChat.ts"

/** What the body of a refused upload says of the limit. Null when it says nothing. */
export function readRateLimitOfBody(responseText: string): RateLimit | null {
  try {
    const { error } = JSON.parse(responseText) as { error: SuperJSONResult }
    return readRateLimit(transformer.deserialize(error))
  } catch {
    // A gateway on the way has refused it, in words of its own.
    return null
  }
}

export function getFileUploadRateLimitMessage(
  rateLimit: RateLimit | null,
  t: TranslateChat
): string {
  const { quota = null, windowSeconds = null } = rateLimit ?? {}
  if (quota === null || windowSeconds === null) {
    return t("files.upload_file_error.rate_limit_exceeded")
  }
  return t("files.upload_file_error.rate_limit_exceeded_with_limit", {
    limit: quota,
    window: formatLimitWindow(t, windowSeconds)
  })
}

const units = [
  { unit: "week", seconds: 604_800 },
  { unit: "day", seconds: 86_400 },
  { unit: "hour", seconds: 3600 },
  { unit: "minute", seconds: 60 },
  { unit: "second", seconds: 1 }
] as const

/** In the largest unit of which it is a whole number. */
export function formatLimitWindow(t: TranslateChat, windowSeconds: number): string {
  const whole = Math.ceil(windowSeconds)
  const { unit, seconds } = units.find(({ seconds }) => whole % seconds === 0)!
  return t(`files.upload_file_error.window.${unit}`, { count: whole / seconds })
}
