/*
 * Turns the status, failure code and reason of a session into translated words. The table at the
 * end picks a function by status; the one for a failure first looks for a notice that fits the
 * code, then falls back to general words.
 */
import type { useTranslations } from "../../../../base/i18n/index.ts"

/** Names of notices, by the code with which a session has failed. */
const FAILURE_NOTICES = {
  cwd_missing: "folder_missing",
  cwd_forbidden: "folder_forbidden",
  worktree_missing: "worktree_missing",
  host_unavailable: "host_unavailable",
  host_lost: "host_lost",
  provider_key_missing: "key_missing",
  config_invalid: "settings_invalid",
  repository_unavailable: "repository_unavailable",
  setup_failed: "setup_failed",
  out_of_memory: "out_of_memory",
  out_of_disk: "out_of_disk"
} as const
/**
 * Derived from the table's values, so a new entry there also widens the translation keys that the
 * notice may carry.
 */
type NoticeName = (typeof FAILURE_NOTICES)[keyof typeof FAILURE_NOTICES]

/** The reason tells something that the words don't. */
const showingReason: ReadonlySet<NoticeName> = new Set([
  "folder_missing",
  "settings_invalid",
  "repository_unavailable",
  "setup_failed"
])

export interface SessionFailureNotice {
  readonly key: `session.input_disabled.failure_code.${NoticeName}`
  readonly detail?: string
}

export function getSessionFailureNotice(
  failureCode: string | undefined,
  failureReason: string | undefined
): SessionFailureNotice | undefined {
  // `Object.hasOwn` keeps inherited names such as "toString" from passing as codes. An undefined
  // result leaves the wording to the caller.
  if (failureCode === undefined || !Object.hasOwn(FAILURE_NOTICES, failureCode)) return undefined
  const name = FAILURE_NOTICES[failureCode as keyof typeof FAILURE_NOTICES]
  // With the reason "exit 1", `setup_failed` gives a key and that detail, while `out_of_disk`
  // gives the key alone. Without a reason, `detail` is not set at all.
  return {
    key: `session.input_disabled.failure_code.${name}`,
    ...(failureReason && showingReason.has(name) && { detail: failureReason })
  }
}

/** What stands in the composer's place. */
export interface TerminalStatusNotification {
  readonly message: string
  readonly details?: string
}

type Translator = ReturnType<typeof useTranslations<"Code">>

/**
 * One signature for each status, so the caller can pass code and reason without knowing which
 * function uses them.
 */
type Notify = (
  t: Translator,
  failureCode: string | undefined,
  failureReason: string | undefined
) => TerminalStatusNotification

const failed: Notify = (t, failureCode, failureReason) => {
  const notice = getSessionFailureNotice(failureCode, failureReason)
  if (notice) {
    const { key, detail: details } = notice
    return {
      message: t(key),
      ...(details && { details: t("session.input_disabled.error_details", { details }) })
    }
  }
  // Reached when the code is absent or not in the table. No set words fit then, so a reason is
  // shown whenever there is one.
  return {
    message: failureReason
      ? t("session.input_disabled.failed_with_reason", { reason: failureReason })
      : t("session.input_disabled.failed")
  }
}

/** For those statuses in which a session takes nothing more. */
export const TERMINAL_STATUS_NOTIFICATIONS: Readonly<Record<string, Notify>> = {
  failed,
  closed: (t) => ({ message: t("session.input_disabled.closed") })
}
