/*
 * Shows one pending ask of a local session with the time it was asked and, if there is one, the
 * refusal of an earlier answer. The kind of ask picks the card below: a permission request or
 * questions. Both hand their result to the same `answer`, which passes it on and then drops the
 * reason draft. Nothing but a loading pane shows until that draft has been read.
 */
import { useLayoutEffect, useRef } from "react"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  NotificationMessage,
  PaneLoading,
  type LocalAskCardProps
} from "../../../parts/inbox/index.ts"
import { PermissionCard } from "../PermissionCard.tsx"
import { useReasonDraft } from "../reasonDraft.ts"
import { AskedQuestions } from "./AskedQuestions.tsx"

/** One ask of a local session, to be answered without going there. */
export function LocalAskCard({ local, asked, refusal, placement, onAnswer }: LocalAskCardProps) {
  const t = useTranslations("Code.inbox.local")
  const draft = useReasonDraft(
    local.ask.sessionId,
    local.kind === "approval" ? local.pending.effect : local.callback.callbackId
  )
  const card = useRef<HTMLDivElement>(null)
  const isShown = draft !== null
  // Runs once the card has replaced the loading pane, before the browser paints. Focus moves
  // inward only if the enclosing section itself holds it, so a focus set elsewhere meanwhile stays
  // put.
  useLayoutEffect(() => {
    const pane = card.current?.closest("section")
    // Whoever has come here by the keyboard was faster than the draft.
    if (isShown && pane === document.activeElement) card.current?.querySelector("section")?.focus()
  }, [isShown])
  if (!draft) return <PaneLoading />
  const place = { source: placement, sessionId: local.ask.sessionId }
  const answer = async (result: CallbackAnswer): Promise<void> => {
    // A rejection leaves here before the drop, so the typed reason outlives a failed send.
    await onAnswer(result)
    // Until then it may have to be sent again.
    draft.drop()
  }
  return (
    <div ref={card}>
      <div className="mb-2 px-hang">
        <NotificationMessage>{t("asked", { when: asked })}</NotificationMessage>
        {refusal !== null && (
          <p role="alert" className="mt-1 text-ui-sm text-danger">
            {refusal}
          </p>
        )}
      </div>
      {local.kind === "approval" ? (
        <PermissionCard
          callbackId={local.callback.callbackId}
          request={local.pending}
          place={place}
          isSubmitting={false}
          reason={draft.reason}
          onReasonChange={draft.change}
          onAnswer={answer}
        />
      ) : (
        <AskedQuestions
          sessionId={local.ask.sessionId}
          callback={local.callback}
          place={place}
          onAnswer={answer}
        />
      )}
    </div>
  )
}
