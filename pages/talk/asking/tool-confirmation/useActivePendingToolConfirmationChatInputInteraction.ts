/*
 * Collects answers under the interaction's id and submits them when no item is left open. If a
 * reply is still being written, the full set is held as "queued" and an effect takes it up when
 * the reply ends. Sending ends with the entry dropped, or with "failed", from which the user can
 * send again or start over. Event handlers and submit can run later than the render that made
 * them, so they read the store or a ref where the newest state matters.
 */
import { useEffect, useLayoutEffect, useRef } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { getNextPendingToolConfirmationAnswers } from "./getNextPendingToolConfirmationAnswers.ts"
import {
  dropAnswers,
  getHeldAnswers,
  holdAnswers,
  useHeldAnswers,
  type HeldAnswers
} from "./heldAnswers.ts"
import type {
  PendingToolConfirmationInteraction,
  PendingToolConfirmationItem,
  ToolConfirmationAnswer,
  ToolConfirmationRequest
} from "./ToolConfirmation.ts"

/**
 * Names its interaction, so that submit can tell when another one has taken its place on the page.
 */
export interface ToolConfirmationSubmission {
  readonly interactionId: string
  readonly answers: readonly ToolConfirmationAnswer[]
}

export interface ToolConfirmationChatInput {
  readonly held: HeldAnswers
  /** The first that has no answer; null once all have one. */
  readonly currentItem: PendingToolConfirmationItem | null
  readonly answer: (request: ToolConfirmationRequest) => void
  readonly setReason: (reason: string) => void
  readonly sendAgain: () => void
  readonly changeAnswers: () => void
}

/** Takes the user's answers one by one, and sends them together, once. */
export function useActivePendingToolConfirmationChatInputInteraction(
  interaction: PendingToolConfirmationInteraction,
  latestTurn: ChatMessage,
  isGenerating: boolean
): ToolConfirmationChatInput {
  const { conversation } = useTalkHost()
  const { id, items } = interaction
  const held = useHeldAnswers(id)
  const currentItem = findOpenItem(items, held.answers)
  // Lets submit see the newest props instead of those of its own render. The layout effect writes
  // them before the passive effect below runs, so a queued submission is judged by the current
  // turn.
  const shown = useRef({ interaction, latestTurn, isGenerating })
  useLayoutEffect(() => {
    shown.current = { interaction, latestTurn, isGenerating }
  })

  const submit = async ({ interactionId, answers }: ToolConfirmationSubmission): Promise<void> => {
    const now = shown.current
    const isGone = now.interaction.id !== interactionId
    // Checked before completeness: once the interaction is replaced or the turn canceled, even a
    // partial set is dropped.
    if (isGone || now.latestTurn.generationStatus === "canceled") {
      dropAnswers(interactionId)
    } else if (findOpenItem(now.interaction.items, answers)) {
      // Half of the answers can't be sent.
    } else if (now.isGenerating) {
      holdAnswers(interactionId, { status: "queued" })
    } else {
      // Set before the await, so that `answer` and `sendAgain`, which both check the status, do
      // nothing while a request is under way.
      holdAnswers(interactionId, { status: "sending" })
      // A rejection is reported and then counts as not over, so the answers are kept for another
      // try.
      const isOver = await now.interaction.submitAnswers(answers).catch((error: unknown) => {
        captureException(error)
        return false
      })
      if (isOver) dropAnswers(interactionId)
      else holdAnswers(interactionId, { status: "failed" })
    }
  }

  const sendQueuedSubmission = (): void => {
    if (isGenerating || held.status !== "queued") return
    if (conversation.isTurnSettledByStream(latestTurn)) {
      void submit({ interactionId: id, answers: held.answers })
    } else {
      // Nobody knows what the answer has come to: the user is asked again when it is clear.
      holdAnswers(id, { status: "asking", answers: [] })
      void conversation.takeOver()
    }
  }
  // oxlint-disable-next-line react-hooks/exhaustive-deps -- once for each end of a reply
  useEffect(sendQueuedSubmission, [isGenerating, held.status])

  return {
    held,
    currentItem,
    answer(request) {
      // Read anew: a second press may come before the first is drawn.
      const { status, answers: currentAnswers } = getHeldAnswers(id)
      if (status !== "asking" || !currentItem) return
      // With items 1 and 2, a second press from the old drawing still has item 1 as `currentItem`,
      // but the store already holds its answer and the open item is 2. They differ, so the press
      // doesn't answer item 2 by accident.
      if (findOpenItem(items, currentAnswers) !== currentItem) return
      const options = { currentAnswers, currentItem, items, request }
      const answers = getNextPendingToolConfirmationAnswers(options)
      // Held before submitting, because submit does nothing with a partial set: this is what
      // brings up the next item.
      holdAnswers(id, { answers })
      void submit({ interactionId: id, answers })
    },
    setReason(reason) {
      if (!currentItem) return
      holdAnswers(id, { reasons: { ...held.reasons, [currentItem.id]: reason } })
    },
    sendAgain: () => {
      const { status, answers } = getHeldAnswers(id)
      if (status === "failed") void submit({ interactionId: id, answers })
    },
    changeAnswers() {
      conversation.forgetUnsentAnswers()
      holdAnswers(id, { status: "asking", answers: [] })
    }
  }
}

/**
 * Goes by the order of the items, not of the answers. With items 1, 2, 3 and answers to 3 and 1 it
 * gives 2; null means that nothing is open.
 */
function findOpenItem(
  items: readonly PendingToolConfirmationItem[],
  answers: readonly ToolConfirmationAnswer[]
): PendingToolConfirmationItem | null {
  const answered = new Set(answers.map(({ id }) => id))
  return items.find(({ id }) => !answered.has(id)) ?? null
}
