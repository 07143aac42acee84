import { PROJECT_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { Project } from "#shared/service/project.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { track } from "../../../base/telemetry/index.ts"

type TrackedProject = Pick<Project, "id" | "productType">

const describe = ({ id, productType }: TrackedProject) => ({
  project_id: id,
  product_surface: productType,
  metadata: PROJECT_EVENT_METADATA
})

/** Tells that something of the project's page was used. */
export const useTrackProjectFileAction = (project: TrackedProject) =>
  useSivoStableCallback((action: string, control: string): void =>
    track(TrackingEventName.PROJECT_ACTION_CLICKED, { ...describe(project), action, control })
  )

export const useTrackProjectTabSwitch = (project: TrackedProject) =>
  useSivoStableCallback((tab: string): void =>
    track(TrackingEventName.PROJECT_VIEWED, { ...describe(project), tab })
  )
