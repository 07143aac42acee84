/*
 * Tells sessions of this machine which project they belong to and which folders they may use.
 * Lookups start from the owned listing that the base store reads and keeps, so a change sent
 * through the store is seen by the next one. Ids are resolved by `followed` or `currentProjectId`
 * first, which lets the id of a merged project lead to its survivor. When the listing fails,
 * placing or opening a session goes on with less and logs a warning, while a move or a request for
 * the main folder rejects.
 */
import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  AppServerCodeInputError,
  AppServerResponseError,
  type AttachedAppServerSession
} from "../../../agent-runtime/index.ts"
import { appServerErrorCode, isAppServerNotFound } from "../appServerErrorCode.ts"
import type {
  LocalBackend,
  LocalProjects,
  OwnedLocalProject,
  ProjectFolders
} from "../LocalBackend.ts"
import { buildProjectStamps, type LocalProjectStamps } from "./buildProjectStamps.ts"
import { canonicalCwd } from "./canonicalCwd.ts"
import {
  LocalProjectStore,
  localProjectNotFound,
  type ProjectBackend
} from "./LocalProjectStore.ts"
import { localProjectById, sessionProject } from "./ownedLocalProject.ts"
import { ProjectLinks } from "./ProjectLinks.ts"

/**
 * Just the slice of the backend that is used here, so a plain object with these few members will
 * do.
 */
interface Backend extends ProjectBackend {
  readonly worktrees: Pick<LocalBackend["worktrees"], "listProjectCwdsOrFallback">
}

const logger = getLogger("code-backend")

/** Which project a session belongs to, and in which folders it may work. */
export class LocalCodeProjects extends LocalProjectStore implements LocalProjects {
  /**
   * Works on this same store, so folders linked through it drop the same listing and record merges
   * in the same map.
   */
  readonly links: ProjectLinks
  readonly #backend: Backend

  constructor(backend: Backend) {
    super(backend)
    this.#backend = backend
    // `this` is handed over while still under construction, which holds as long as the constructor
    // of `ProjectLinks` merely keeps it.
    this.links = new ProjectLinks(backend, this)
  }

  canonicalCwd(folder: string): Promise<string> {
    return canonicalCwd(folder)
  }

  /**
   * Keeps the order of `rootPaths`, so the first directory is the main folder.
   */
  async projectFolders(): Promise<readonly ProjectFolders[]> {
    return (await this.projects()).map(({ id, rootPaths }) => ({
      projectId: id,
      directoryPaths: rootPaths
    }))
  }

  /**
   * The main folder, which is the first root. A project without folders is reported as not found,
   * under the id that was asked for.
   */
  async cwd(projectId: string): Promise<string> {
    const [folder] = (await this.requireLocalProject(projectId)).rootPaths
    if (folder === undefined) throw localProjectNotFound(projectId)
    return folder
  }

  /** Fails for a project without a folder, and also when the runtime can't say. */
  async directoryPaths(projectId: string): Promise<readonly string[]> {
    // A failed listing counts as an empty one and ends as `not_found` below. `sessionFolders`
    // relies on that to fall back to the session's own folder.
    const [projects, id] = await Promise.all([
      this.projectFolders().catch(() => []),
      this.currentProjectId(projectId)
    ])
    const project = projects.find((folders) => folders.projectId === id)
    if (!project?.directoryPaths.length) throw localProjectNotFound(projectId)
    return project.directoryPaths
  }

  /**
   * An unknown project gives an empty list, but a failed listing rejects, since `projectFolders`
   * is not caught here.
   */
  async projectCwds(projectId: string): Promise<readonly string[]> {
    const id = await this.currentProjectId(projectId)
    const projects = await this.projectFolders()
    const [project] = await this.expandProjects(projects.filter((each) => each.projectId === id))
    return project?.projectCwds ?? []
  }

  /** With the worktrees of each folder. Projects that share one ask for it once. */
  expandProjects(projects: readonly ProjectFolders[]): ReturnType<LocalProjects["expandProjects"]> {
    const { worktrees } = this.#backend
    // Holds promises, not results: `list` stores one before anything is awaited, so projects
    // expanded side by side find it. With roots [x, y] and [y], the worktrees are asked for x and
    // y once.
    const listings = new Map<string, Promise<readonly string[]>>()
    const list = (folder: string): Promise<readonly string[]> => {
      const listing = listings.get(folder) ?? worktrees.listProjectCwdsOrFallback(folder)
      listings.set(folder, listing)
      return listing
    }
    // `flat` keeps the order of the folders: the directories of the first come before those of the
    // second.
    return Promise.all(
      projects.map(async ({ projectId, directoryPaths }) => ({
        projectId,
        projectCwds: (await Promise.all(directoryPaths.map(list))).flat()
      }))
    )
  }

  /**
   * A folder that is gone or slow to resolve keeps its plain name, so one bad drive does not fail
   * the rest.
   */
  canonicalFolders(projects: readonly ProjectFolders[]): Promise<readonly ProjectFolders[]> {
    return Promise.all(
      projects.map(async ({ projectId, directoryPaths }) => ({
        projectId,
        directoryPaths: await Promise.all(directoryPaths.map(canonicalCwd))
      }))
    )
  }

  /** None when several projects have the same one. */
  async mainFolderProjectId(cwd: string): Promise<string | undefined> {
    const [projects, folder] = await Promise.all([
      this.projectFolders().catch(() => []),
      canonicalCwd(cwd)
    ])
    // Further folders do not count as a match, so they are cut off before the disk is asked about
    // them.
    const mainFolders = projects.map(({ projectId, directoryPaths }) => ({
      projectId,
      directoryPaths: directoryPaths.slice(0, 1)
    }))
    // Both sides are resolved, so a linked path still matches. No match leaves `owner` undefined;
    // two matches fill `others`, and the answer is undefined as well.
    const [owner, ...others] = (await this.canonicalFolders(mainFolders)).filter(
      ({ directoryPaths }) => directoryPaths[0] === folder
    )
    return others.length === 0 ? owner?.projectId : undefined
  }

  async projectlessProjectId(): Promise<string> {
    const id = await this.#backend.host.systemDefaultProjectId()
    if (id !== null) return id
    throw new AppServerResponseError("not_found", "Sessions without a project have no list")
  }

  /** Null when the runtime can't list the projects: sessions go by their folders then. */
  async projectStamps(): Promise<LocalProjectStamps | null> {
    try {
      const { projects, owner } = await this.projectsWithOwner()
      // The id for sessions without a project is passed as a function, so it is not waited for
      // here.
      return buildProjectStamps(projects, owner, () => this.#projectlessIdForListing())
    } catch (error) {
      warnUnlisted("Sessions go by folder", error)
      return null
    }
  }

  /** Null when it can't be told: lists place the session by its folder then. */
  async sessionProject(projectId: string): Promise<ProjectStamp | null> {
    try {
      return await this.#stampOf(projectId)
    } catch (error) {
      // The host gives this id without the listing, so a session without a project is still
      // stamped rightly while the projects can't be read.
      if (await this.#isProjectless(projectId)) return { kind: "none" }
      warnUnlisted("Starting the session unstamped", error)
      return null
    }
  }

  async moveTarget(projectId: string): Promise<ProjectStamp> {
    // An id that matches no local project comes back as a cloud stamp, so an unknown id is refused
    // here, too.
    const stamp = await this.#stampOf(projectId)
    if (stamp.kind !== "cloud") return stamp
    throw new AppServerCodeInputError(`A local session cannot move to cloud project ${projectId}`)
  }

  /** The project's further folders, for a session that works in one of them. */
  async accessRoots(projectId: string, cwd: string): Promise<readonly string[]> {
    const projects = await this.projects().catch((error: unknown): OwnedLocalProject[] => {
      warnUnlisted("Opening the session without its project's other folders", error)
      return []
    })
    const project = localProjectById(projects, this.followed(projectId))
    // Folders are compared as plain strings: with roots [/a, /b] and cwd /b, the answer is [/a].
    return project?.rootPaths.filter((folder) => folder !== cwd) ?? []
  }

  /** Folders whose checkouts are those of the session. */
  async sessionFolders(
    projectId: string,
    cwd: string | null | undefined
  ): Promise<readonly string[]> {
    if (!cwd) return this.directoryPaths(projectId)
    // Has to come before the project lookup, as the default id stands for no project with folders.
    if (await this.#isProjectless(projectId)) return [cwd]
    return this.directoryPaths(projectId).catch((error: unknown) => {
      if (isAppServerNotFound(error)) return [cwd]
      throw error
    })
  }

  async claimSpare(projectId: string): Promise<AttachedAppServerSession | null> {
    const { spares } = this.#backend
    if (!spares.isFor(projectId)) return null
    // The spare is dropped when its project has no main folder to be found, and the caller still
    // gets the error.
    const cwd = await this.cwd(projectId).catch((error: unknown) => {
      spares.drop()
      throw error
    })
    return spares.claim(projectId, cwd)
  }

  async #stampOf(projectId: string): Promise<ProjectStamp> {
    const stamp = sessionProject(await this.projects(), this.followed(projectId))
    // The host is asked only when no local project matches, and it is the id as given that is
    // compared, not the followed one.
    const isProjectless = stamp.kind === "cloud" && (await this.#isProjectless(projectId))
    return isProjectless ? { kind: "none" } : stamp
  }

  async #isProjectless(projectId: string): Promise<boolean> {
    // Without a default id this compares undefined with a string, which is false.
    return (await this.projectlessProjectId().catch(() => undefined)) === projectId
  }

  async #projectlessIdForListing(): Promise<string | undefined> {
    try {
      return await this.projectlessProjectId()
    } catch (error) {
      const name = error instanceof Error ? error.name : "error"
      logger.warn(`Leaving out the sessions with no project: ${name}`)
      return undefined
    }
  }
}

const warnUnlisted = (consequence: string, error: unknown): void =>
  logger.warn(`${consequence}: failed to list local projects (${appServerErrorCode(error)})`)
