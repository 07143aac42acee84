/*
 * Chooses the card for the two states that ask something. The question about the end comes first
 * and needs no prompt context. After it, the context's trigger decides between the card with a
 * menu and the plain one.
 */
import { useTranslations } from "../../base/i18n/index.ts"
import { MicPromptDock } from "./MicPromptDock.tsx"
import type { PillButtonsProps } from "./PillButtons.tsx"
import { PixelLogo } from "./PixelLogo.tsx"
import { PromptAnswer } from "./PromptAnswer.tsx"
import { PromptCard } from "./PromptCard.tsx"
import { PromptLabelIcon } from "./PromptLabelIcon.tsx"

/** Whether to record, or whether the meeting is over. */
export function QuestionCard({ view, onAction }: PillButtonsProps) {
  const t = useTranslations("recorder")
  const { state, promptContext, isPromptMenuOpen } = view
  // No `onDismiss` is passed, so this card has no cross. Without an answer, the store sends
  // "timeout" after 30 seconds.
  if (state === "auto_end_confirmation") {
    return (
      <PromptCard
        title={t("endQuestion.title")}
        detail={t("endQuestion.detail")}
        icon={<PixelLogo />}
      >
        <PromptAnswer variant="secondary" onClick={() => onAction("stop")}>
          {t("endQuestion.stop")}
        </PromptAnswer>
        <PromptAnswer variant="primary" onClick={() => onAction("resume")}>
          {t("endQuestion.resume")}
        </PromptAnswer>
      </PromptCard>
    )
  }
  // State and context arrive in separate messages, so the state can be "prompt" while the context
  // is null.
  if (!promptContext) return null
  if (promptContext.trigger === "mic") {
    return (
      <MicPromptDock context={promptContext} isMenuOpen={isPromptMenuOpen} onAction={onAction} />
    )
  }
  // These prompts have a meeting, though its title can be empty.
  return (
    <PromptCard
      title={t("prompt.title")}
      detail={promptContext.meeting.title || t("prompt.untitled")}
      icon={<PromptLabelIcon context={promptContext} />}
      onDismiss={() => onAction("dismiss")}
    >
      <PromptAnswer variant="primary" onClick={() => onAction("start")}>
        {t("actions.start")}
      </PromptAnswer>
    </PromptCard>
  )
}
