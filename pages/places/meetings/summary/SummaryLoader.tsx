/*
 * Draws the steps from a recording to its summary as an ordered list. SummaryLoader compares the
 * place of each step with that of the current one, and the state that results chooses the colour
 * and the icon of the row.
 */
import type { ReactNode } from "react"
import { cn, IconCheck, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { summaryLoaderSteps, type SummaryLoaderStepName } from "./summaryProgress.ts"

type StepState = "done" | "current" | "upcoming"

/** How far the service is on the way from a recording to its summary. */
export function SummaryLoader({ step }: { readonly step: SummaryLoaderStepName }) {
  const t = useTranslations("Meetings.meeting_detailed_view.steps")
  // The type of step comes from the same array, so a place is found for each permitted value.
  const current = summaryLoaderSteps.indexOf(step)
  return (
    <ol aria-label={t("label")} className="flex flex-col gap-3">
      {summaryLoaderSteps.map((name, index) => (
        <SummaryLoaderStep key={name} state={getState(index - current)}>
          {t(name)}
        </SummaryLoaderStep>
      ))}
    </ol>
  )
}

/**
 * Takes the distance from the current step. While summarizing (place 1), transcribing gives 0 - 1
 * = -1 and is done, and summarizing gives 0 and is current.
 */
const getState = (stepsAhead: number): StepState => {
  if (stepsAhead === 0) return "current"
  return stepsAhead < 0 ? "done" : "upcoming"
}

interface SummaryLoaderStepProps {
  readonly state: StepState
  readonly children: ReactNode
}

const SummaryLoaderStep = ({ state, children }: SummaryLoaderStepProps) => (
  <li
    aria-current={state === "current" ? "step" : undefined}
    className={cn(
      "flex items-center gap-2.5 text-ui-sm",
      state === "current" ? "text-default" : "text-muted"
    )}
  >
    <SummaryLoaderStepIcon state={state} />
    {children}
  </li>
)

/**
 * The icons are hidden from screen readers; the list item itself marks the current step with
 * aria-current.
 */
function SummaryLoaderStepIcon({ state }: { readonly state: StepState }) {
  if (state === "done") return <IconCheck aria-hidden size={16} className="text-success" />
  if (state === "current") return <SivoLoader aria-hidden size="sm" variant="brand" />
  return <SivoLoader aria-hidden size="sm" value={0} />
}
