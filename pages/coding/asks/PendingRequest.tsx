import { useLayoutEffect, type RefObject } from "react"
import { getPendingCodeSessionTaskCallback } from "#shared/records/task-callbacks/index.ts"
import {
  PermissionRequestSchema,
  type CallbackAnswer,
  type PermissionRequest
} from "#shared/service/code/callbacks.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useAboveComposer, type AnswerTaker } from "../../talk/asking/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import type { RenderedSessionState } from "../session/index.ts"
import { useCodeSession } from "../session/index.ts"
import { PermissionCard, type PermissionCardProps } from "./PermissionCard.tsx"
import { useReasonDraft, type ReasonDraft } from "./reasonDraft.ts"
import { SessionQuestions } from "./SessionQuestions.tsx"
import { useSubmissionState } from "./useSubmissionState.ts"

interface PendingRequestProps {
  /** For the composer's own way to send. */
  readonly taker: RefObject<AnswerTaker | null>
}

/** By the callback that each one answers. */
export type RequestAnswers = readonly (readonly [callbackId: string, answer: CallbackAnswer])[]

interface Asked {
  readonly callbackId: string
  readonly permission?: PermissionRequest | undefined
  /** With the questions. */
  readonly message?: SessionMessage | undefined
}

/** What the agent wants to know before it goes on. Stands above the composer. */
export function PendingRequest({ taker }: PendingRequestProps) {
  const t = useTranslations("Code.session.request")
  const { state, actions } = useCodeSession()
  const live = findAsked(state)
  // Until an answer has arrived its question stays, and with it what was typed there.
  const { frozen, latestRef, isSubmitting, onRespond } = useSubmissionState<Asked, RequestAnswers>(
    async (answers) => {
      for (const answer of answers) await actions.respondToCallback(...answer)
    }
  )
  useLayoutEffect(() => {
    latestRef.current = live
  })
  const asked = frozen ?? live
  return (
    <>
      {/* Whoever hears the page may be in the middle of a message. */}
      <div role="status" className="sr-only">
        {asked && t("announcement")}
      </div>
      {asked?.permission && (
        <SessionPermission
          // Nothing that was typed for one question is there for the next.
          key={asked.callbackId}
          callbackId={asked.callbackId}
          request={asked.permission}
          isSubmitting={isSubmitting}
          onAnswer={(answer) => onRespond({ result: [[asked.callbackId, answer]] })}
        />
      )}
      {asked?.message && (
        <SessionQuestions
          message={asked.message}
          place={{ source: "session", sessionId: asked.message.sessionId }}
          taker={taker}
          onRespond={onRespond}
        />
      )}
    </>
  )
}

type SessionPermissionProps = Pick<
  PermissionCardProps,
  "callbackId" | "request" | "isSubmitting" | "onAnswer"
>

function SessionPermission(permission: SessionPermissionProps) {
  const { sessionId } = useCodeSession()
  const draft = useReasonDraft(sessionId, permission.request.effect)
  return draft && <OpenPermission {...permission} sessionId={sessionId} draft={draft} />
}

interface OpenPermissionProps extends SessionPermissionProps {
  readonly sessionId: string
  readonly draft: ReasonDraft
}

/** Its keys work as soon as nobody writes, and letters go on to the composer. */
function OpenPermission({ sessionId, draft, onAnswer, ...permission }: OpenPermissionProps) {
  const card = useAboveComposer()
  return (
    <PermissionCard
      {...permission}
      {...card}
      place={{ source: "session", sessionId }}
      reason={draft.reason}
      onReasonChange={draft.change}
      onAnswer={async (answer) => {
        await onAnswer(answer)
        draft.drop()
      }}
    />
  )
}

function findAsked(state: RenderedSessionState | null): Asked | null {
  const callback = getPendingCodeSessionTaskCallback(state ?? undefined)
  if (!callback) return null
  const { callbackId, callbackName, input } = callback
  if (callbackName === "ask_user_permission") {
    const permission = PermissionRequestSchema.safeParse(input).data
    return permission ? { callbackId, permission } : null
  }
  if (callbackName !== "ask_user_question") return null
  const message = state?.messages.find(({ contentChunks }) =>
    contentChunks.some((chunk) => chunk.type === "task_callback" && chunk.callbackId === callbackId)
  )
  return message ? { callbackId, message } : null
}
