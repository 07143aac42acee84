/*
 * Walks through the steps with one index that picks title, picture, description and dots together.
 * The button moves it forward until the last step, where it closes the dialog instead. Whether the
 * dialog is open belongs to the parent, which hears of closing through `onClose`.
 */
import { useState } from "react"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { HeroStep } from "./HeroStep.tsx"
import { ProgressDots } from "./ProgressDots.tsx"
import { STEPS } from "./steps.ts"

export interface IntroductionDialogProps {
  readonly isOpen: boolean
  readonly onClose: () => void
}

/** Tells in three steps what the merged chat and work product is. */
export function IntroductionDialog({ isOpen, onClose }: IntroductionDialogProps) {
  const t = useTranslations("Chat.oska.chat_work_unification_modal")
  const [index, setIndex] = useState(0)
  // The fallback gives `step` a type without undefined; the button never takes the index past the
  // end.
  const step = STEPS[index] ?? STEPS[0]
  // With three steps this is true at index 2.
  const isLast = index === STEPS.length - 1
  return (
    <SivoDialog open={isOpen} onOpenChange={(isNowOpen) => isNowOpen || onClose()}>
      <SivoDialogContent>
        <SivoDialogTitle>{t(`${step}.title`)}</SivoDialogTitle>
        <HeroStep step={step} />
        <SivoDialogDescription className="min-h-10 text-ui-md">
          {t(`${step}.description`)}
        </SivoDialogDescription>
        <div className="flex items-center justify-between">
          <ProgressDots activeStepIndex={index} />
          <SivoButton onClick={isLast ? onClose : () => setIndex(index + 1)}>
            {t(isLast ? "done" : "next")}
          </SivoButton>
        </div>
      </SivoDialogContent>
    </SivoDialog>
  )
}
