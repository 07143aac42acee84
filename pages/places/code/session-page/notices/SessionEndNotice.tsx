import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { ThreadItem } from "../../../../coding/session/index.ts"
import { TERMINAL_STATUS_NOTIFICATIONS } from "./sessionFailure.ts"

interface SessionEndNoticeProps {
  readonly state: Pick<CodeSessionState, "status" | "failureCode" | "failureReason"> | null
  readonly items: readonly ThreadItem[]
}

/** Above the composer of a session that has come to an end by itself: another message may begin it anew. */
export function SessionEndNotice({ state, items }: SessionEndNoticeProps) {
  const t = useTranslations("Code")
  if (!state || !Object.hasOwn(TERMINAL_STATUS_NOTIFICATIONS, state.status)) return null
  const last = items.at(-1)
  // The answer that has failed says why.
  if (last?.type === "assistant-message" && last.turnError) return null
  const notification = TERMINAL_STATUS_NOTIFICATIONS[state.status]?.(
    t,
    state.failureCode,
    state.failureReason
  )
  return (
    notification && (
      <div role="status" className="mb-2 px-2 text-ui-sm wrap-anywhere text-muted">
        <p>{notification.message}</p>
        {notification.details && <p dir="auto">{notification.details}</p>}
      </div>
    )
  )
}
