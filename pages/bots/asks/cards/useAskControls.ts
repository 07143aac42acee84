import { useState } from "react"
import { useIsArmed, type AnswerDraft } from "../../../talk/asking/index.ts"
import type { AskAnswer, AskCardProps } from "./AskCardProps.ts"
import { EMPTY_ASK_DRAFT, type AskDraft } from "./askDraft.ts"

/** What every card has in hand. */
export interface AskControls {
  readonly draft: AskDraft
  readonly change: (change: Partial<AskDraft>) => void
  /** The answer is on its way, or there. */
  readonly isBusy: boolean
  /** Of the button that sends an answer. The one that was pressed keeps the focus. */
  readonly stateOf: (button: string) => {
    readonly isLoading: boolean
    readonly isDisabled: boolean
  }
  readonly answer: (answer: AskAnswer, button?: string) => void
  /** The same for whoever waits for it. True once it was taken. */
  readonly sendAnswer: (answer: AskAnswer, button?: string) => Promise<boolean>
  /** For whatever ends an ask without an answer. */
  readonly press: (action: () => void, button: string) => void
}

export function useAskControls(
  { item, write, onAnswer }: Pick<AskCardProps, "item" | "write" | "onAnswer">,
  drafts: AnswerDraft<AskDraft>
): AskControls {
  const [draft, setDraft] = useState(() => drafts.readDraft() ?? EMPTY_ASK_DRAFT)
  const [pressed, setPressed] = useState("main")
  const isArmed = useIsArmed(item.inboxItemId)
  const isBusy = write?.state === "sending" || write?.state === "sent"
  const press = (action: () => void, button: string): void => {
    if (!isArmed || isBusy) return
    setPressed(button)
    action()
  }
  const sendAnswer = async (answer: AskAnswer, button = "main"): Promise<boolean> => {
    if (!isArmed || isBusy) return false
    setPressed(button)
    const isTaken = await onAnswer(answer)
    if (isTaken) drafts.dropDraft()
    return isTaken
  }
  return {
    draft,
    change(change) {
      const next = { ...draft, ...change }
      setDraft(next)
      drafts.saveDraft(next)
    },
    isBusy,
    stateOf: (button) => ({
      isLoading: isBusy && pressed === button,
      isDisabled: isBusy && pressed !== button
    }),
    press,
    answer: (answer, button) => void sendAnswer(answer, button),
    sendAnswer
  }
}
