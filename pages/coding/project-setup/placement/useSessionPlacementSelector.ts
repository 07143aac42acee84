/*
 * Works out which placements a project's next session can have, which one applies now, and what
 * happens when another is picked. Hosts, capabilities and the project come from queries, and the
 * saved choices from the composer's config; until the queries answer, the saved choices count. A
 * pick that is ready goes straight into the config, while one that first needs a link between
 * folder and cloud project goes to a flow object, which lives as long as the component and keeps
 * the placement through a callback.
 */
import { useLayoutEffect, useState, useSyncExternalStore } from "react"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { getDesktopAPI, useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  useCodeQuery,
  useCodeTRPC,
  useCodeTRPCClient
} from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  isWritableProject,
  resolveOfferedHostKind,
  resolvePreferredHostKind,
  type HostKind,
  setProjectInCache,
  useResolveRoot
} from "../../projects/index.ts"
import { withChoice, type ComposerConfig } from "./composerConfig.ts"
import { desktopPlacements, isOnlyOnThisMachine, type Placement } from "./placements.ts"
import { useLinkProject } from "./projectLinkMutations.ts"
import { readAllProjects } from "./readAllProjects.ts"
import { resolveFolderMatch } from "./resolveFolderMatch.ts"
import { SessionPlacementFlow, type PlacementFlowOptions } from "./SessionPlacementFlow.ts"
import { useLinkErrorToast } from "./useLinkErrorToast.ts"

/**
 * The two optional callbacks also act as switches: without one of them, the placements that need
 * that kind of link are not offered.
 */
export interface SessionPlacementOptions extends Partial<
  Pick<PlacementFlowOptions, "onCloudProjectLinked" | "onDerivedProject">
> {
  readonly projectId: string
  readonly requiresAgents: boolean
  readonly config: ComposerConfig
  readonly onConfigChange: (fields: Partial<ComposerConfig>) => void
}

/** Where the next session of a project works: as chosen for it, else as the last time, else here. */
export function useSessionPlacementSelector({
  projectId,
  requiresAgents,
  config,
  onConfigChange,
  ...switches
}: SessionPlacementOptions) {
  const { data } = useCodeQuery(({ hosts }) => hosts.list.queryOptions({ projectId }))
  const { data: capabilities } = useCodeQuery(({ hosts }) =>
    hosts.capabilities.queryOptions({ projectId })
  )
  const { data: project } = useCodeQuery(({ projects }) =>
    projects.byId.queryOptions({ id: projectId })
  )
  const canLinkFolder = useCanLinkFolder(project)
  const isOnlyHere = isOnlyOnThisMachine(project)
  const allHosts = data?.hosts ?? []
  // Other hosts can't be used before the project is linked. The unfiltered list still serves to
  // offer them below.
  const hosts = allHosts.filter(({ kind }) => kind === "local" || !isOnlyHere)
  const chosen = config.placements?.[projectId]
  const preferredHostKind = resolvePreferredHostKind({
    projectId,
    pick: chosen ? { projectId, hostKind: chosen.hostKind } : null,
    storedHostKind: config.hostKind ?? null,
    prefersLocalHost: getDesktopAPI() !== null,
    hosts,
    requiresAgents
  })
  // Before the hosts are known nothing can be checked against them, so the preference stands as it
  // is.
  const hostKind = data
    ? resolveOfferedHostKind({
        hosts,
        preferredHostKind,
        currentHostKind: data.currentHostKind as HostKind
      })
    : preferredHostKind
  // Who sends before it is known, or while the runtime still starts, must not find the agent in their own files.
  const isKnown = capabilities !== undefined && capabilities.local !== "unavailable"
  // While this is unknown, only a worktree chosen for this very project counts. With the general
  // setting on but no choice for the project, the placement says no worktree until the
  // capabilities arrive.
  const canUseWorktree = isKnown ? capabilities.local === "worktree" : chosen?.worktree === true
  // The project's own choice wins even when it is false: a chosen placement without a worktree
  // beats a general setting of true.
  const wantsWorktree = chosen?.worktree ?? config.useWorktree

  // Writes the choice twice: as the general host and worktree setting, and under the project's id.
  // The id is a parameter because the flow may end with another project than the one selected
  // here.
  const keepPlacement = useSivoStableCallback((id: string, placement: Placement): void =>
    onConfigChange({
      hostKind: placement.hostKind,
      useWorktree: placement.worktree,
      placements: withChoice(config.placements, id, placement)
    })
  )
  const flow = usePlacementFlow({
    project,
    keepPlacement,
    onCloudProjectLinked: withKeeping(keepPlacement, switches.onCloudProjectLinked),
    onDerivedProject: switches.onDerivedProject
  })
  const { pendingPlacement } = useSyncExternalStore(flow.subscribe, flow.getState)

  // Ready means that a session could start there without linking anything first.
  const isReady = (placement: Placement): boolean =>
    hosts.some(({ kind }) => kind === placement.hostKind) && (canUseWorktree || !placement.worktree)
  // A local placement needs a folder for a cloud project; any other needs a cloud project for one
  // that exists only here.
  const canLink = (placement: Placement): boolean =>
    placement.hostKind === "local"
      ? canLinkFolder && switches.onDerivedProject !== undefined
      : isOnlyHere && switches.onCloudProjectLinked !== undefined
  return {
    /** Empty until it is known what there is. */
    placements: data
      ? desktopPlacements(project, allHosts).filter((each) => isReady(each) || canLink(each))
      : [],
    placement: { hostKind, worktree: hostKind === "local" && canUseWorktree && wantsWorktree },
    pendingPlacement,
    flow,
    choosePlacement: (placement: Placement): void => {
      // A new pick ends whatever link was still under way for the previous one, before anything
      // else is kept or started.
      flow.cancel()
      if (isReady(placement)) keepPlacement(projectId, placement)
      else if (isOnlyHere) void flow.startCloudLink(placement, project, project.rootPaths[0])
      else if (project) void flow.startFolderLink(placement, project)
    }
  }
}

/** A project of the cloud can have a folder where this machine can code at all. */
function useCanLinkFolder(project: PlacementFlowOptions["project"]): boolean {
  const isPossible =
    useDesktop().desktopApi?.chooseProjectFolder !== undefined &&
    project?.kind === "cloud" &&
    !project.isDefault &&
    isWritableProject(project)
  // Asked without a project id, so the answer is about the machine and not about a project that
  // has no folder here yet.
  const { data } = useCodeQuery(({ hosts }) => hosts.capabilities.queryOptions({}), {
    isEnabled: isPossible
  })
  // The first condition is checked again because a disabled query can still hold data from the
  // cache.
  return isPossible && data !== undefined && data.local !== "unavailable"
}

function usePlacementFlow(
  selection: Pick<
    PlacementFlowOptions,
    "project" | "keepPlacement" | "onCloudProjectLinked" | "onDerivedProject"
  >
): SessionPlacementFlow {
  const t = useTranslations("Code.project_links.entry")
  const client = useCodeTRPCClient()
  const procedures = useCodeTRPC()
  const resolveRoot = useResolveRoot()
  const { mutateAsync: link } = useLinkProject()
  const { desktopApi } = useDesktop()
  // Built anew with each render, so that the functions in it see current props and clients.
  const options: PlacementFlowOptions = {
    ...selection,
    chooseFolder: desktopApi?.chooseProjectFolder ?? null,
    resolveRoot: (rootPath) => resolveRoot({ rootPath, readOnly: true }),
    matchFolder: (folder, project) =>
      resolveFolderMatch(folder, project, () => readAllProjects(queryClient, client)),
    link: async (rootPath, { id, name }) =>
      (await link({ rootPath, projectId: id, projectName: name })).link,
    async findProject(id) {
      const found = await client.projects.byId.query({ id })
      setProjectInCache(queryClient, found)
      return found
    },
    // With a stale time of 0 the hosts are fetched again even if the cache has them, since a link
    // made a moment ago can change the list.
    readHosts: (projectId) =>
      queryClient.fetchQuery({
        ...procedures.hosts.list.queryOptions({ projectId }),
        staleTime: 0
      }),
    tellUnavailable: () => void toast.error(t("unavailable")),
    tellLinkError: useLinkErrorToast()
  }
  // The initializer runs once per mount, so later renders keep the same flow and its pending
  // placement.
  const [flow] = useState(() => new SessionPlacementFlow(options))
  // Has no dependency list on purpose: after each render the flow gets the latest options.
  useLayoutEffect(() => flow.setOptions(options))
  // The cleanup cancels the flow on unmount.
  useLayoutEffect(() => flow.cancel, [flow])
  return flow
}

type Keep = (projectId: string, placement: Placement) => void

/**
 * Keeps the placement before telling the caller, so the choice is already handed to the config
 * when the caller reacts. Without a caller's function the result is undefined, which leaves the
 * switch off.
 */
const withKeeping = (keep: Keep, tell: Keep | undefined): Keep | undefined =>
  tell &&
  ((projectId, placement) => {
    keep(projectId, placement)
    tell(projectId, placement)
  })
