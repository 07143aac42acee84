/*
 * Leads through the steps of the introduction in a dialog, one picture, title and description at a
 * time. The step shown is state of its own, while the parent decides whether the dialog is open.
 * The button moves on until the last step, where it reports that the user wants to try work.
 */
import { useState } from "react"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ImageHero } from "./ImageHero.tsx"
import codePicture from "./pictures/code.svg"
import introPicture from "./pictures/intro.svg"
import workPicture from "./pictures/work.svg"
import { ProgressDots } from "./ProgressDots.tsx"
import { getFeatureStepDescription, STEPS } from "./steps.ts"

export interface WorkTabIntroductionProps {
  readonly isOpen: boolean
  readonly onClose: () => void
  /** Somebody wants to try it. */
  readonly onChooseWork: () => void
}

/**
 * Keyed by the names in STEPS, so a new step needs a picture here.
 */
const pictures = { intro: introPicture, work: workPicture, code: codePicture }

/** Tells those who know only chats what the work tab is for. */
export function WorkTabIntroduction({ isOpen, onClose, onChooseWork }: WorkTabIntroductionProps) {
  const t = useTranslations("Chat")
  // Kept as long as this stays mounted, even while the dialog is closed.
  const [index, setIndex] = useState(0)
  // The fallback keeps the step defined for an index outside the list.
  const step = STEPS[index] ?? STEPS[0]
  const isLast = index === STEPS.length - 1
  // Only closing is passed on, since opening is up to the parent. The last button calls
  // onChooseWork without onClose, so closing the dialog then is up to the parent as well.
  return (
    <SivoDialog open={isOpen} onOpenChange={(isNowOpen) => isNowOpen || onClose()}>
      <SivoDialogContent>
        <SivoDialogTitle>
          {t(`oska.work_tab_introduction_modal.steps.${step}.title`)}
        </SivoDialogTitle>
        <ImageHero src={pictures[step]} />
        <SivoDialogDescription className="min-h-15 text-ui-md">
          {getFeatureStepDescription(t, step)}
        </SivoDialogDescription>
        <div className="flex items-center justify-between">
          <ProgressDots activeStepIndex={index} />
          <SivoButton onClick={isLast ? onChooseWork : () => setIndex(index + 1)}>
            {t(
              isLast
                ? "oska.work_tab_introduction_modal.show_me_how"
                : "oska.work_tab_introduction_modal.next"
            )}
          </SivoButton>
        </div>
      </SivoDialogContent>
    </SivoDialog>
  )
}
