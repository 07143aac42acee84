import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { FolderLink, Project, ResolvedRoot } from "#shared/service/code/projects.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { LinkedProject } from "./LinkProjectPickerDialog.tsx"
import type { Placement } from "./placements.ts"
import type { FolderMatch } from "./resolveFolderMatch.ts"

/** A folder that can be linked. */
export type LinkableFolder = ResolvedRoot & { readonly root: NonNullable<ResolvedRoot["root"]> }

/** A folder that waits for the user to say which project it belongs to. */
export interface LinkFolder {
  readonly purpose: "cloud" | "folder"
  readonly resolved: LinkableFolder
  readonly placement: Placement
  readonly projectName: string
}

export interface PlacementFlowState {
  /** The one that was chosen, and that needs a link first. */
  readonly pendingPlacement: Placement | null
  readonly linkFolder: LinkFolder | null
}

type ProjectSwitch = (projectId: string, placement: Placement) => void

export interface PlacementFlowOptions {
  /** The selected one. */
  readonly project: Project | undefined
  /** The project has a side in the cloud now. It may be another one that has taken its folders in. */
  readonly onCloudProjectLinked: ProjectSwitch | undefined
  /** The folder that was chosen belongs to this project. */
  readonly onDerivedProject: ProjectSwitch | undefined
  /** Gives null when the user picks none. Null where pages can't reach this machine. */
  readonly chooseFolder: (() => Promise<string | null>) | null
  readonly resolveRoot: (rootPath: string) => Promise<ResolvedRoot>
  readonly matchFolder: (folder: LinkableFolder, project: Project) => Promise<FolderMatch>
  readonly link: (rootPath: string, project: Pick<Project, "id" | "name">) => Promise<FolderLink>
  /** The project as it is now, by its own id or by that of its side in the cloud. */
  readonly findProject: (id: string) => Promise<Pick<Project, "id">>
  readonly readHosts: (projectId: string) => Promise<unknown>
  /** Sessions of the project begin there from now on. */
  readonly keepPlacement: ProjectSwitch
  readonly tellUnavailable: () => void
  readonly tellLinkError: (error: unknown, retry: () => void) => void
}

const nothing: PlacementFlowState = { pendingPlacement: null, linkFolder: null }

/**
 * What happens between the choice of a place and a session that can work there: a folder needs a project in
 * the cloud, and a project of the cloud a folder. Whoever chooses another project meanwhile hears no more of it.
 */
export class SessionPlacementFlow {
  #options: PlacementFlowOptions
  #state = nothing
  /** Grows with each switch of project that begins, and with each one that the user makes. */
  #generation = 0
  readonly #listeners = new Listeners()

  constructor(options: PlacementFlowOptions) {
    this.#options = options
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): PlacementFlowState => this.#state

  setOptions(options: PlacementFlowOptions): void {
    const hasChanged = options.project?.id !== this.#options.project?.id
    this.#options = options
    if (hasChanged) this.cancel()
  }

  readonly cancel = (): void => {
    this.#generation++
    if (this.#state !== nothing) this.#set(nothing)
  }

  /** The cloud is to work for a project that is only on this machine. */
  async startCloudLink(
    placement: Placement,
    source: Pick<Project, "id" | "name">,
    rootPath: string | undefined
  ): Promise<void> {
    if (rootPath === undefined) {
      this.#options.tellUnavailable()
      return
    }
    await this.#runLinkFlow(rootPath, placement, (resolved) => {
      const { name: projectName } = source
      this.#set({
        pendingPlacement: placement,
        linkFolder: { purpose: "cloud", resolved, placement, projectName }
      })
    })
  }

  /** A project of the cloud is to work in a folder, which the user chooses. */
  async startFolderLink(placement: Placement, source: Project): Promise<void> {
    const { chooseFolder, matchFolder } = this.#options
    const generation = this.#generation
    const rootPath = await chooseFolder?.().catch((error: unknown) => {
      logFailure("No folder could be chosen", { error })
      this.#options.tellUnavailable()
      return null
    })
    if (rootPath == null || generation !== this.#generation) return
    await this.#runLinkFlow(rootPath, placement, async (resolved) => {
      const match = await matchFolder(resolved, source)
      if (generation !== this.#generation) return
      const target = match.status === "target" ? match.target : null
      if (target?.needsLink && target.project.id === source.id) {
        await this.#linkToSource(resolved.root.directoryPath, placement, source)
        return
      }
      // The folder has another project, or nothing in common with this one: that is for the user to say.
      const projectName = resolved.root.directoryName
      this.#set({
        pendingPlacement: placement,
        linkFolder: { purpose: "folder", resolved, placement, projectName }
      })
    })
  }

  /** The user has found the project that the folder belongs to. */
  completeLink({ projectId, cloudProjectId }: LinkedProject): Promise<void> {
    return this.#state.linkFolder?.purpose === "cloud"
      ? this.completeCloudLink(cloudProjectId)
      : this.onProjectCreated({ id: projectId })
  }

  async completeCloudLink(cloudProjectId: string): Promise<void> {
    const { linkFolder } = this.#state
    const { onCloudProjectLinked } = this.#options
    if (!linkFolder || !onCloudProjectLinked) this.cancel()
    else await this.#switchTo(cloudProjectId, linkFolder.placement, onCloudProjectLinked)
  }

  /** There is a project with the folder: a new one, or the one that has it already. */
  async onProjectCreated({ id }: Pick<Project, "id">): Promise<void> {
    const { linkFolder } = this.#state
    const { onDerivedProject } = this.#options
    if (!linkFolder || !onDerivedProject) this.cancel()
    else await this.#switchToFolder(id, linkFolder.placement, onDerivedProject)
  }

  async #runLinkFlow(
    rootPath: string,
    placement: Placement,
    onResolved: (resolved: LinkableFolder) => Promise<void> | void
  ): Promise<void> {
    const generation = this.#generation
    this.#set({ pendingPlacement: placement, linkFolder: null })
    const resolved = await this.#options.resolveRoot(rootPath).catch((error: unknown) => {
      logFailure("A folder could not be read", { error })
    })
    if (generation !== this.#generation) return
    const root = resolved?.eligible ? resolved.root : undefined
    if (resolved && root) {
      await onResolved({ ...resolved, root })
      return
    }
    this.cancel()
    this.#options.tellUnavailable()
  }

  async #linkToSource(
    rootPath: string,
    placement: Placement,
    source: Pick<Project, "id" | "name">
  ): Promise<void> {
    const { link, tellLinkError, onDerivedProject } = this.#options
    const generation = this.#generation
    this.#set({ pendingPlacement: placement, linkFolder: null })
    try {
      const { projectId } = await link(rootPath, source)
      if (generation !== this.#generation || !onDerivedProject) return
      await this.#switchToFolder(projectId, placement, onDerivedProject)
    } catch (error) {
      if (generation !== this.#generation) return
      this.cancel()
      tellLinkError(error, () => void this.#linkToSource(rootPath, placement, source))
    }
  }

  #switchToFolder(projectId: string, placement: Placement, tell: ProjectSwitch): Promise<void> {
    // The project has another id with its first folder, and its page may go on by itself before anybody is told.
    this.#options.keepPlacement(projectId, placement)
    return this.#switchTo(projectId, placement, tell)
  }

  async #switchTo(id: string, placement: Placement, tell: ProjectSwitch): Promise<void> {
    const { project, findProject, readHosts, tellLinkError } = this.#options
    const generation = ++this.#generation
    this.#set({ pendingPlacement: placement, linkFolder: null })
    let linked: Pick<Project, "id">
    try {
      linked = await findProject(id)
    } catch (error) {
      if (generation !== this.#generation) return
      this.cancel()
      tellLinkError(error, () => void this.#switchTo(id, placement, tell))
      return
    }
    if (generation !== this.#generation) return
    // Nobody may begin by what was offered before the link. Without an answer it is asked for once more.
    await readHosts(linked.id).catch(() => {})
    if (generation !== this.#generation) return
    tell(linked.id, placement)
    if (linked.id === project?.id && generation === this.#generation) this.cancel()
  }

  #set(state: PlacementFlowState): void {
    this.#state = state
    this.#listeners.tell()
  }
}
