/*
 * Turns a refused session creation into one of the caller's text keys. The checks run from the
 * most specific reason to the broadest, and the first that fits decides, with the default key for
 * everything unrecognised.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { hasReason, readRefusal } from "../../failures/index.ts"

/** Texts for why a session was not made. */
export interface CreateSessionErrorKeys<Key extends string> {
  readonly attachmentBlocked: Key
  /** By what is wrong with the project's repositories. */
  readonly repositorySelectionInvalid: Readonly<Record<string, Key>>
  readonly concurrentSessions: Key
  readonly requestRate: Key
  readonly default: Key
}

export const CREATE_SESSION_ERROR_TRANSLATION_KEYS = {
  attachmentBlocked: "attachment_blocked",
  repositorySelectionInvalid: { repository_not_found: "repository_not_found" },
  concurrentSessions: "concurrent_sessions",
  requestRate: "request_rate",
  default: "other"
} as const satisfies CreateSessionErrorKeys<string>

export function getCreateSessionErrorTranslationKey<Key extends string>(
  error: unknown,
  keys: CreateSessionErrorKeys<Key>
): Key {
  if (hasReason(error, "attachment_blocked")) return keys.attachmentBlocked
  const { code, problem, rateLimit } = readRefusal(error)
  const { repositorySelectionInvalid: problems } = keys
  // Object.hasOwn keeps a problem named like an inherited member, such as "toString", from being
  // returned as a key. A problem without a text falls through to the code check.
  if (
    hasReason(error, "repository_selection_invalid") &&
    typeof problem === "string" &&
    Object.hasOwn(problems, problem)
  ) {
    return problems[problem]!
  }
  if (code !== "TOO_MANY_REQUESTS") return keys.default
  // Without a readable rate limit reason, a TOO_MANY_REQUESTS refusal counts as a matter of
  // request rate.
  const reason = isRecord(rateLimit) ? rateLimit["reason"] : undefined
  return isRecord(reason) && reason["kind"] === "user_concurrent_limit"
    ? keys.concurrentSessions
    : keys.requestRate
}
