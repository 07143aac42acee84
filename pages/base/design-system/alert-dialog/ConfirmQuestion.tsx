/*
 * Shows the question that was asked last as a modal dialog and runs the answer that the user
 * picks. Which question it is and whether it is open belong to the parent. A click goes to
 * `choose`, which locks the dialog, waits for the answer's `onClick` and then asks the parent to
 * close through `onOpenChange(false)`.
 */
import { useState, type MouseEvent } from "react"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle
} from "./SivoAlertDialog.tsx"
import type { SivoAnswer, SivoQuestion } from "./SivoInternalConfirmDialog.tsx"

export interface ConfirmQuestionProps {
  /** The last question; `count` tells it from the one before. */
  readonly asked: { readonly count: number; readonly question?: SivoQuestion }
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

export function ConfirmQuestion({ asked, isOpen, onOpenChange }: ConfirmQuestionProps) {
  // The key is the count, so a new question mounts afresh with `chosen` back at null, even while
  // the one before is still fading.
  return (
    <SivoAlertDialog open={isOpen} onOpenChange={onOpenChange}>
      {asked.question && (
        <Question key={asked.count} question={asked.question} close={() => onOpenChange(false)} />
      )}
    </SivoAlertDialog>
  )
}

interface QuestionProps {
  readonly question: SivoQuestion
  readonly close: () => void
}

function Question({ question: { title, description, cancel, confirm }, close }: QuestionProps) {
  const t = useUiTranslations("Ui.components.confirmDialog")
  const [chosen, setChosen] = useState<Partial<SivoAnswer> | null>(null)
  const choose = async (event: MouseEvent, answer: Partial<SivoAnswer> | undefined) => {
    // Radix closes the dialog on a click unless its default is prevented. Closing is left to the
    // `finally` below.
    event.preventDefault()
    if (chosen) return
    // A missing `cancel` is kept as `{}`, since null means that nothing was chosen yet and would
    // let a second click through.
    setChosen(answer ?? {})
    try {
      await answer?.onClick?.()
    } finally {
      // Runs also when `onClick` throws or its promise rejects; otherwise the dialog would stay
      // locked.
      close()
    }
  }
  // Escape counts only until an answer is chosen. The busy mark compares identity: `chosen` holds
  // the very `confirm` object, so a slow cancel does not mark the confirm button.
  return (
    <SivoAlertDialogContent onEscapeKeyDown={(event) => chosen && event.preventDefault()}>
      <SivoAlertDialogHeader>
        <SivoAlertDialogTitle>{title}</SivoAlertDialogTitle>
        {description && <SivoAlertDialogDescription>{description}</SivoAlertDialogDescription>}
      </SivoAlertDialogHeader>
      <SivoAlertDialogFooter>
        <SivoAlertDialogCancel onClick={(event) => void choose(event, cancel)}>
          {cancel?.label ?? t("cancel")}
        </SivoAlertDialogCancel>
        <SivoAlertDialogAction
          variant={confirm.isDestructive ? "danger" : "primary"}
          isLoading={chosen === confirm}
          onClick={(event) => void choose(event, confirm)}
        >
          {confirm.label}
        </SivoAlertDialogAction>
      </SivoAlertDialogFooter>
    </SivoAlertDialogContent>
  )
}
