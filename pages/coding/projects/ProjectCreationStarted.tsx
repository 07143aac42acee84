import { useEffect, useEffectEvent } from "react"
import { PROJECT_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ProductType } from "#shared/records/chat/index.ts"
import { track } from "../../base/telemetry/index.ts"

export interface ProjectCreationStartedProps {
  /** From where the user came. */
  readonly source: string
  readonly productType: ProductType | "code"
  readonly step: string
}

/** Stands in what makes a project, and tells once that somebody has begun. */
export function ProjectCreationStarted({ source, productType, step }: ProjectCreationStartedProps) {
  const report = useEffectEvent(() =>
    track(TrackingEventName.PROJECT_CREATION_STARTED, {
      source,
      step,
      product_surface: productType,
      metadata: PROJECT_EVENT_METADATA
    })
  )
  useEffect(() => report(), [])
  return null
}
