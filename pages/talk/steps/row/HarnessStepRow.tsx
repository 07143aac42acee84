/*
 * Puts the approval note and the warnings of a step on top of its details, so that they open with
 * the row. The row itself is left to `SivoHarnessStep`, which gets the combined content as its
 * `details`.
 */
import type { ReactNode } from "react"
import type { StepBase } from "../HarnessStep.ts"
import { withKeys } from "../withKeys.ts"
import { SivoHarnessStep, type SivoHarnessStepProps } from "./SivoHarnessStep.tsx"

type Advisories = Pick<StepBase, "approvalNote" | "warnings">

interface HarnessStepRowProps extends SivoHarnessStepProps, Advisories {}

/** A row that also tells how its step was allowed, and what to look out for. */
export function HarnessStepRow({
  approvalNote,
  details,
  warnings,
  ...rowProps
}: HarnessStepRowProps) {
  return (
    <SivoHarnessStep {...rowProps} details={withAdvisories(details, { approvalNote, warnings })} />
  )
}

export function withAdvisories(details: ReactNode, advisories: Advisories): ReactNode {
  const { approvalNote, warnings = [] } = advisories
  // The details must come back bare here. A wrapper is truthy even around nothing, and
  // `SivoHarnessStep` would then let a row open that has nothing to show. An advisory alone,
  // without details, does make the row open.
  if (!approvalNote && warnings.length === 0) return details
  return (
    <div className="flex flex-col gap-2">
      <HarnessStepAdvisories {...advisories} />
      {details}
    </div>
  )
}

export function HarnessStepAdvisories({ approvalNote, warnings }: Advisories) {
  return (
    <div className="flex flex-col gap-1 text-ui-sm wrap-anywhere">
      {approvalNote && (
        <p className="text-muted">
          <bdi>{approvalNote}</bdi>
        </p>
      )}
      {withKeys(warnings ?? [], (warning) => warning).map(([key, warning]) => (
        <p key={key} className="text-warning">
          <span aria-hidden>⚠</span> <bdi>{warning}</bdi>
        </p>
      ))}
    </div>
  )
}
