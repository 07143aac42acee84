/*
 * Works out the host and worktree setting for a project's next session. The pick made here, the
 * stored config and whether the desktop app is present give a preferred host, which is then held
 * against the hosts the service lists. The placement is derived on every render, and a choice goes
 * to both the local pick and the config.
 */
import { useState } from "react"
import { getDesktopAPI } from "../../../../base/desktop-api/index.ts"
import { useCodeQuery } from "../../../../service/code-procedures/index.ts"
import type { ComposerConfig } from "./composerConfig.ts"
import type { Placement } from "./PlacementControl.tsx"
import {
  resolveOfferedHostKind,
  resolvePreferredHostKind,
  type HostKind
} from "./resolveHostKind.ts"

interface PlacementOptions {
  readonly projectId: string
  readonly requiresAgents: boolean
  readonly config: ComposerConfig
  readonly onConfigChange: (fields: Partial<ComposerConfig>) => void
}

/** Where the next session of a project works: as chosen for it, else as the last time, else here. */
export function useNewSessionPlacement({
  projectId,
  requiresAgents,
  config,
  onConfigChange
}: PlacementOptions) {
  // Carries its project, so that a pick can be told apart from one made for another project.
  const [pick, setPick] = useState<{ projectId: string; hostKind: HostKind } | null>(null)
  const { data } = useCodeQuery(({ hosts }) => hosts.list.queryOptions({ projectId }))
  const { data: capabilities } = useCodeQuery(({ hosts }) =>
    hosts.capabilities.queryOptions({ projectId })
  )
  const { data: project } = useCodeQuery(({ projects }) =>
    projects.byId.queryOptions({ id: projectId })
  )
  // The cloud knows a folder of this machine only through a project of its own.
  const isOnlyHere = project?.kind === "local" && project.cloudProjectId === null
  // For a local project without a cloud project, a list of local and cloud-sandbox shrinks to
  // local. While the project is still loading nothing is dropped.
  const hosts = (data?.hosts ?? []).filter(({ kind }) => kind === "local" || !isOnlyHere)
  const preferredHostKind = resolvePreferredHostKind({
    projectId,
    pick,
    storedHostKind: config.hostKind ?? null,
    prefersLocalHost: getDesktopAPI() !== null,
    hosts,
    requiresAgents
  })
  // Until the list has arrived there is nothing to check against, so the preference stands as it
  // is.
  const hostKind = data
    ? resolveOfferedHostKind({
        hosts,
        preferredHostKind,
        currentHostKind: data.currentHostKind as HostKind
      })
    : preferredHostKind
  // False as long as the capabilities are not known. The placement then says no worktree, though
  // the config keeps its wish.
  const canUseWorktree = capabilities?.local === "worktree"
  return {
    hosts,
    canUseWorktree,
    placement: { hostKind, worktree: hostKind === "local" && canUseWorktree && config.useWorktree },
    // Choosing the cloud also stores `useWorktree: false`, since that placement has no worktree.
    choosePlacement: (placement: Placement) => {
      setPick({ projectId, hostKind: placement.hostKind })
      onConfigChange({ hostKind: placement.hostKind, useWorktree: placement.worktree })
    }
  }
}
