/*
 * Shows the warnings and notices of a session as toasts. Each hook hands its list to `showOnce` in
 * an effect, under its own storage key, and marks kept there stop a toast from showing again when
 * the same entries come in a new list.
 */
import { useEffect } from "react"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { showFullTextToast } from "../../../../coding/failures/index.ts"
import { showOnce } from "./shownOnce.ts"

type Notice = NonNullable<CodeSessionState["sessionNotices"]>[number]
type Warning = NonNullable<CodeSessionState["integrationWarnings"]>[number]

/**
 * A level outside this list is shown as "info".
 */
const levels = ["error", "warning", "info", "success"] as const

/** What the servers of a session's tools complain of. */
export function useIntegrationWarningToasts(warnings: readonly Warning[] = none): void {
  useEffect(
    () =>
      showOnce(
        "codeIntegrationWarnings",
        warnings.map(({ id, message }) => ({
          key: id,
          show: () => showFullTextToast("warning", message, id)
        }))
      ),
    [warnings]
  )
}

/** What the runtime tells of a session. */
export function useSessionNoticeToasts(sessionId: string, notices: readonly Notice[] = none): void {
  useEffect(
    () =>
      showOnce(
        "codeSessionNotices",
        notices.map(({ level, message }) => ({
          key: `${sessionId}\n${message}`,
          // One text is never on the screen twice.
          show: () =>
            showFullTextToast(levels.find((known) => known === level) ?? "info", message, message)
        }))
      ),
    [sessionId, notices]
  )
}

/**
 * One shared array for the default: a new `[]` on each render would count as a changed dependency
 * and run the effect each time.
 */
const none: readonly never[] = []
