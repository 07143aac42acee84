/*
 * Draws the row of a tool call. A unified search whose hits can be read shows their number and a
 * list of them; other calls show the step's own preview and the general details of arguments and
 * result.
 */
import type { MouseEventHandler, ReactNode } from "react"
import { UnifiedSearchDetails } from "./details/SearchResultDetails.tsx"
import { renderToolCallDetails } from "./details/ToolCallPane.tsx"
import type { HarnessStepOf } from "./HarnessStep.ts"
import { isUnifiedSearchStep } from "./harnessSummary.ts"
import { SourceCount } from "./icons/SourceIcon.tsx"
import { HarnessStepRow } from "./row/HarnessStepRow.tsx"
import { readUnifiedSearchHits } from "./tool-steps/toolResults.ts"

interface ToolCallStepViewProps {
  readonly step: HarnessStepOf<"tool_call">
  readonly title: string
  readonly icon: ReactNode
  readonly isLast: boolean
  /** Where the step holds only a part of it. */
  readonly fullResult?: unknown
  readonly onLinkClick?: MouseEventHandler<HTMLAnchorElement> | undefined
}

export function ToolCallStepView({
  step,
  title,
  icon,
  isLast,
  fullResult,
  onLinkClick
}: ToolCallStepViewProps) {
  const { state, approvalNote, warnings, inlinePreview } = step
  // An empty list of hits still counts as hits, so such a search shows 0 and does not fall back to
  // the general details.
  const hits = isUnifiedSearchStep(step) ? readUnifiedSearchHits(step.result) : undefined
  // A full result replaces the one in the step, and then the step itself is not handed to
  // renderToolCallDetails.
  const call = { state, arguments: step.arguments, result: fullResult ?? step.result }
  return (
    <HarnessStepRow
      {...{ title, state, icon, isLast, approvalNote, warnings }}
      inlinePreview={hits ? <SourceCount count={hits.length} /> : inlinePreview}
      details={
        hits ? (
          <UnifiedSearchDetails hits={hits} onLinkClick={onLinkClick} />
        ) : (
          renderToolCallDetails(call, fullResult === undefined ? step : undefined)
        )
      }
    />
  )
}
