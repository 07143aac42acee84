/*
 * Shows a rate limit question while it is pending, and its outcome as a plain part card once it is
 * resolved or the chat is read-only. A press on the card runs choose, which sends the action
 * through onTaskCallbackResume. The part's own result, not local state, decides when the card
 * gives way to the outcome.
 */
import { useRef, useState } from "react"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { IconPlug } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { PartCard } from "../../message-parts/index.ts"
import { ConnectorRateLimitCard } from "./ConnectorRateLimitCard.tsx"
import {
  readRateLimitInput,
  readRateLimitResult,
  type RateLimitAction
} from "./readRateLimitCallback.ts"
import { useTaskCallbackResume } from "./useTaskCallbackResume.ts"

/** A connector has reached its limit, and the user says how the answer goes on. */
export function ConnectorRateLimitBlock({ part }: { readonly part: ChunkOf<"task_callback"> }) {
  const t = useTranslations("Chat.callback_cards.rate_limit")
  const { callbackId, callbackName, input, result } = part
  const { isGenerating, isOffline, isReadOnly, onTaskCallbackResume } = useTaskCallbackResume()
  const [submitting, setSubmitting] = useState<RateLimitAction | null>(null)
  /** The same, also before it is drawn: a second press may come in between. */
  const isBusy = useRef(false)
  const [lost, setLost] = useState<RateLimitAction | null>(null)
  const limit = readRateLimitInput(input)
  const isResolved = result.status !== "pending"

  const choose = async (action: RateLimitAction): Promise<void> => {
    if (isReadOnly || isGenerating || isResolved || isBusy.current) return
    isBusy.current = true
    setSubmitting(action)
    setLost(null)
    let isTaken = false
    try {
      isTaken = await onTaskCallbackResume({ callbackId, callbackName, result: { action } })
    } finally {
      // A refused answer and a thrown error both leave isTaken false, so both unlock the card and
      // name the lost choice. After success the lock stays, and the buttons remain busy until the
      // part is resolved.
      if (!isTaken) {
        isBusy.current = false
        setSubmitting(null)
        setLost(action)
      }
    }
  }

  if (isResolved || isReadOnly) {
    // Without a readable action the status picks the words: a submitted "retry" shows
    // "outcome.retry", a pending question in a read-only chat "outcome.pending".
    const action = result.status === "submitted" ? readRateLimitResult(result.value) : null
    return (
      <PartCard
        icon={IconPlug}
        title={t("title", { connector: limit.connector || "none" })}
        detail={t(`outcome.${action ?? result.status}`)}
      />
    )
  }
  return (
    <ConnectorRateLimitCard
      limit={limit}
      submitting={submitting}
      lost={lost}
      isOffline={isOffline}
      onChoose={(action) => void choose(action).catch(captureException)}
    />
  )
}
