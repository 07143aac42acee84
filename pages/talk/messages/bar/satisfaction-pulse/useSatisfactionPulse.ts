/*
 * Asks the service once an answer has finished whether to put a question about it, and leads that
 * question from idle through checking to shown, detail or done. An answer counts only if this hook
 * saw it being generated. Its key is noted then and used up by the check. The question closes when
 * the message changes to another key or may no longer stay visible. Nothing leads back to idle, so
 * one mounted hook puts at most one question.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react"
import { REACTIONS, type ChatMessage, type Reaction } from "#shared/records/chat/index.ts"
import { apiWithoutReact } from "../../../../service/query/index.ts"
import { useSendReaction } from "../reactions/useSendReaction.ts"

export type SatisfactionPulseState =
  | { readonly type: "idle" | "checking" | "done" }
  | {
      readonly type: "shown" | "detail"
      readonly pulseId: string
      /** The answer that it is about. */
      readonly answerKey: string
    }

const DONE_UI_STATE: SatisfactionPulseState = { type: "done" }

export interface SatisfactionPulseInputs {
  readonly message: ChatMessage
  readonly isGenerating: boolean
  /** A question may be put now. */
  readonly canRequest: boolean
  /** One that was put may stay. */
  readonly canKeepVisible: boolean
  /** The answer that the question is about. */
  readonly candidateKey: string
}

/** Lets the service ask how an answer was, when the user has seen the answer arrive. */
export function useSatisfactionPulse(inputs: SatisfactionPulseInputs) {
  const { message, isGenerating, canRequest, canKeepVisible, candidateKey } = inputs
  const { id, version, chatId, generationStatus } = message
  const [state, setState] = useState<SatisfactionPulseState>({ type: "idle" })
  // A ref, because noting a key changes nothing on the screen and needs no new render.
  const observedKeys = useRef(new Set<string>())
  // Lets a late reply compare the answer it was asked for with the one that stands there now; its
  // own closure knows only the old one.
  const latest = useRef({ candidateKey, canRequest })
  useLayoutEffect(() => {
    latest.current = { candidateKey, canRequest }
  }, [candidateKey, canRequest])
  const sendReaction = useSendReaction(message)
  const answered = { chatId, messageId: id, messageVersion: version }

  const isRefused = state.type === "checking" && !canRequest
  // Another version of the answer may stand there by now.
  const isOutstayed = "answerKey" in state && !(canKeepVisible && state.answerKey === candidateKey)
  // Set while rendering, so React starts over before an outdated question is drawn. It cannot
  // loop, as done meets neither condition. Example: a question put for version 2 ends here once
  // version 1 has the key.
  if (isRefused || isOutstayed) setState(DONE_UI_STATE)

  useEffect(() => {
    if (canRequest && (isGenerating || generationStatus === "in-progress")) {
      observedKeys.current.add(candidateKey)
    }
  }, [canRequest, candidateKey, generationStatus, isGenerating])

  const isOver = !isGenerating && generationStatus === "success"
  const isIdle = state.type === "idle"
  useEffect(() => {
    // delete is true only for a noted key, so it tests and uses up in one step. It has to come
    // last: earlier, it would use up the key while the answer is still growing.
    if (!canRequest || !isOver || !isIdle || !observedKeys.current.delete(candidateKey)) return
    const settle = (next: SatisfactionPulseState): void => {
      // The user has gone on to another answer.
      if (latest.current.candidateKey !== candidateKey || !latest.current.canRequest) return
      // A refusal may have set done while the request was under way, and a late reply must not
      // reopen that.
      setState((current) => (current.type === "checking" ? next : current))
    }
    setState({ type: "checking" })
    apiWithoutReact.message.checkSatisfactionPulse
      .query({ chatId, messageId: id, messageVersion: version })
      .then(({ show, pulseId }) =>
        settle(
          show && pulseId ? { type: "shown", pulseId, answerKey: candidateKey } : DONE_UI_STATE
        )
      )
      .catch(() => settle(DONE_UI_STATE))
  }, [canRequest, candidateKey, chatId, id, isIdle, isOver, version])

  const respond = (reaction: Reaction | null): void => {
    if (!id || state.type !== "shown") return
    const { pulseId } = state
    // The stage changes before the request is sent. A thumbs down keeps pulseId and answerKey,
    // which the detail stage needs; a like or a skip (null) is finished.
    setState(reaction === REACTIONS.DISLIKE ? { ...state, type: "detail" } : DONE_UI_STATE)
    // Nobody waits for it.
    apiWithoutReact.message.answerSatisfactionPulse
      .mutate({ ...answered, pulseId, reaction })
      .catch(() => {})
  }
  return {
    state,
    respond,
    handleSkip: () => respond(null),
    close: () => setState(DONE_UI_STATE),
    handleUpdateDetail: async (reactionDetail: string, reactionComment: string): Promise<void> => {
      if (!id || state.type !== "detail") return
      const detail = { reactionDetail, reactionComment }
      // The detail goes first. If it fails, the error reaches the caller and no reaction is sent;
      // if only the reaction fails, the question just ends.
      await apiWithoutReact.message.detailSatisfactionPulse.mutate({
        ...answered,
        ...detail,
        pulseId: state.pulseId
      })
      // The failure is shown where it is sent.
      await sendReaction({ reaction: REACTIONS.DISLIKE, ...detail }).catch(() =>
        setState(DONE_UI_STATE)
      )
    }
  }
}
