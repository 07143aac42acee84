/*
 * Chooses what the window shows: nothing, a question, or the recording in one of two forms.
 */
import type { PillButtonsProps } from "./PillButtons.tsx"
import { QuestionCard } from "./QuestionCard.tsx"
import { RecorderNub } from "./RecorderNub.tsx"
import { RecorderPill } from "./RecorderPill.tsx"

export function RecorderView({ view, onAction }: PillButtonsProps) {
  const { state, isVisible, isRedesign } = view
  // The store hides the view 160 ms before it sends a dismissal.
  if (!isVisible) return null
  if (state === "prompt" || state === "auto_end_confirmation") {
    return <QuestionCard view={view} onAction={onAction} />
  }
  // Both forms take the same props.
  const Recording = isRedesign ? RecorderNub : RecorderPill
  return <Recording view={view} onAction={onAction} />
}
