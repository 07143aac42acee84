import type { RefObject } from "react"
import { getPendingCodeSessionTaskCallback } from "#shared/records/task-callbacks/index.ts"
import { PermissionRequestSchema } from "#shared/service/code/callbacks.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { AnswerTaker } from "../../../../talk/asking/index.ts"
import { useCodeSession } from "../../live-session/useCodeSession.ts"
import { PermissionCard } from "./PermissionCard.tsx"
import { SessionQuestions } from "./SessionQuestions.tsx"

interface PendingRequestProps {
  /** For the composer's own way to send. */
  readonly taker: RefObject<AnswerTaker | null>
}

/** What the agent wants to know before it goes on. Stands above the composer. */
export function PendingRequest({ taker }: PendingRequestProps) {
  const t = useTranslations("Code.session.request")
  const { state } = useCodeSession()
  const callback = getPendingCodeSessionTaskCallback(state ?? undefined)
  const permission =
    callback?.callbackName === "ask_user_permission"
      ? PermissionRequestSchema.safeParse(callback.input).data
      : undefined
  const message =
    callback?.callbackName === "ask_user_question"
      ? state?.messages.find(({ contentChunks }) =>
          contentChunks.some(
            (chunk) => chunk.type === "task_callback" && chunk.callbackId === callback.callbackId
          )
        )
      : undefined
  return (
    <>
      {/* Whoever hears the page may be in the middle of a message. */}
      <div role="status" className="sr-only">
        {(permission ?? message) && t("announcement")}
      </div>
      {callback && permission && (
        <PermissionCard
          // Nothing that was typed for one question is there for the next.
          key={callback.callbackId}
          callbackId={callback.callbackId}
          request={permission}
        />
      )}
      {message && <SessionQuestions message={message} taker={taker} />}
    </>
  )
}
