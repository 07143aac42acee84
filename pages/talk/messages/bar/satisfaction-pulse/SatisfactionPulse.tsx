/*
 * Draws the question that useSatisfactionPulse has decided to put: first thumbs up, thumbs down
 * and skip, then, after a thumbs down, the form for the reason. The hook holds the stage, while
 * the draft of the reason lives here and ends with the component. In the other stages nothing is
 * drawn.
 */
import { useState } from "react"
import { REACTIONS, nameMessage } from "#shared/records/chat/index.ts"
import {
  IconThumbsDown,
  IconThumbsUp,
  IconXmark,
  SivoButton,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { MessageProps } from "../../Message.tsx"
import { PromptCard } from "../PromptCard.tsx"
import { ReactionDetailPrompt } from "../reactions/ReactionDetailPrompt.tsx"
import type { Opinion } from "../reactions/useOpinionDraft.ts"
import { useSatisfactionPulse } from "./useSatisfactionPulse.ts"

/** So long the thanks can be read. */
const closeDelayMs = 1150

/** Asks how the latest answer was, whenever the service wants to know. */
export function SatisfactionPulse({
  message,
  features,
  incognito = false,
  isGenerating,
  isReadOnly
}: MessageProps) {
  const t = useTranslations("Chat")
  const [opinion, setOpinion] = useState<Opinion>()
  // The two conditions differ in the reaction. Sending the reason sets the message to disliked,
  // which forbids a new question but must not take away the form that is just giving its thanks.
  const { state, respond, handleSkip, handleUpdateDetail, close } = useSatisfactionPulse({
    message,
    isGenerating,
    canRequest: !isReadOnly && !incognito && message.reaction === REACTIONS.NEUTRAL,
    canKeepVisible: !isGenerating,
    candidateKey: nameMessage(message)
  })
  if (state.type === "detail") {
    // The form shows its thanks as soon as it is submitted, while this still waits. The delay for
    // closing starts after the calls, so a slow service does not cut the thanks short.
    const submit = async (detail: string, comment: string): Promise<void> => {
      try {
        await handleUpdateDetail(detail, comment)
        setTimeout(close, closeDelayMs)
      } catch {
        // Reached when the pulse's detail is refused. A refused reaction has had its own notice
        // and does not reject here, so the user sees one notice in either case.
        toast.error(t("message.error"))
        close()
      }
    }
    return (
      <ReactionDetailPrompt
        message={message}
        features={features}
        opinion={opinion}
        onChange={setOpinion}
        onSubmit={(detail, comment) => void submit(detail, comment)}
        onClose={close}
      />
    )
  }
  if (state.type !== "shown") return null
  return (
    <PromptCard role="group" aria-label={t("satisfaction_pulse.question")}>
      <div className="flex items-center gap-1">
        <span className="me-auto">{t("satisfaction_pulse.question")}</span>
        <SivoButton variant="ghost" icon={IconThumbsUp} onClick={() => respond(REACTIONS.LIKE)}>
          {t("satisfaction_pulse.good")}
        </SivoButton>
        <SivoButton
          variant="ghost"
          icon={IconThumbsDown}
          onClick={() => respond(REACTIONS.DISLIKE)}
        >
          {t("satisfaction_pulse.bad")}
        </SivoButton>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("satisfaction_pulse.skip")}
          onClick={handleSkip}
          className="-me-1.5"
        />
      </div>
    </PromptCard>
  )
}
