/*
 * Draws the row of a step that dealt with an agent or a process of the session. The title becomes
 * a button if the caller passes a way to open the target, and the outcome of the work, where there
 * is one, takes the place of the step's own preview.
 */
import type { ReactNode } from "react"
import { useTranslations } from "../../base/i18n/index.ts"
import { renderSessionWorkDetails } from "./details/renderSessionWorkDetails.tsx"
import type { SessionWorkStep } from "./getHarnessStepTarget.ts"
import type { WorkOutcome } from "./HarnessStep.ts"
import { HarnessStepRow } from "./row/HarnessStepRow.tsx"
import { TitleButton } from "./row/TitleButton.tsx"
import { RunningDot } from "./RunningDot.tsx"

interface SessionWorkStepViewProps {
  readonly step: SessionWorkStep
  /**
   * Plain text, which names the control that opens the row when the heading is a button.
   */
  readonly label: string
  /** The label, as it looks. */
  readonly heading: ReactNode
  readonly icon: ReactNode
  readonly isLast: boolean
  readonly shouldExpand: boolean
  /** Opens the agent or the process. */
  readonly onTargetClick?: (() => void) | undefined
}

/** What was done with the agents and processes of a session, and what has become of them. */
export function SessionWorkStepView({
  step,
  label,
  heading,
  icon,
  isLast,
  shouldExpand,
  onTargetClick
}: SessionWorkStepViewProps) {
  // Not every kind here has this field: a subagent_task lacks it and so shows its own preview.
  const outcome = "workOutcome" in step ? step.workOutcome : undefined
  return (
    <HarnessStepRow
      title={onTargetClick ? <TitleButton onClick={onTargetClick}>{heading}</TitleButton> : heading}
      disclosureLabel={onTargetClick && label}
      state={step.state}
      icon={icon}
      isLast={isLast}
      defaultExpanded={shouldExpand}
      inlinePreview={outcome ? <Outcome outcome={outcome} /> : step.inlinePreview}
      details={renderSessionWorkDetails(step)}
      approvalNote={step.approvalNote}
      warnings={step.warnings}
    />
  )
}

function Outcome({ outcome }: { readonly outcome: WorkOutcome }) {
  const t = useTranslations("Chat.step.outcome")
  // Draws nothing, and the step's own preview does not come back, since the row chose this
  // component by the mere presence of an outcome.
  if (outcome === "unknown") return null
  if (outcome === "waiting") return <span className="text-warning">{t("waiting")}</span>
  return outcome === "running" ? <RunningDot label={t("running")} /> : t(outcome)
}
