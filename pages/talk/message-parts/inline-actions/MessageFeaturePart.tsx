/*
 * Shows the workflows that came with a message as a wrapping row of chips. Each feature passes
 * through WorkflowFeatureChip and RequestedToolDisplay to InlineAction, which does the drawing.
 */
import type { ReactNode } from "react"
import type { IconComponent } from "../../../base/design-system/index.ts"
import { WorkflowIcon } from "../../../parts/plugins/index.ts"
import { InlineAction } from "./InlineAction.tsx"

interface RequestedToolDisplayProps {
  readonly icon: IconComponent
  readonly children: ReactNode
}

/**
 * Hands its children on as the description, so a plain string also becomes the accessible label
 * there.
 */
export function RequestedToolDisplay({ icon, children }: RequestedToolDisplayProps) {
  return <InlineAction icon={icon} description={children} />
}

interface WorkflowFeature {
  readonly workflowName: string
  readonly workflowVersionId: string
}

/** The workflow that a message started. */
export function WorkflowFeatureChip({ feature }: { readonly feature: WorkflowFeature }) {
  return <RequestedToolDisplay icon={WorkflowIcon}>{feature.workflowName}</RequestedToolDisplay>
}

/** What a message asked for besides its words. */
export function MessageFeaturePart({
  part
}: {
  readonly part: { readonly chunks: readonly WorkflowFeature[] }
}) {
  // The version's identifier is the key, so it has to be unique within one part. Without chunks an
  // empty row is left.
  return (
    <div className="flex w-full flex-wrap gap-2">
      {part.chunks.map((feature) => (
        <WorkflowFeatureChip key={feature.workflowVersionId} feature={feature} />
      ))}
    </div>
  )
}
