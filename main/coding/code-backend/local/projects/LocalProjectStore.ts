import type { z } from "zod"
import { ack } from "#shared/desktop/agent-runtime/fields.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import {
  AppServerLocalProjectLinkResponseSchema,
  AppServerLocalProjectMutationResponseSchema,
  AppServerLocalProjectsListResponseSchema,
  type AppServerLocalProject,
  type projectMethods
} from "#shared/desktop/agent-runtime/projects.ts"
import type { FolderLink } from "#shared/service/code/projects.ts"
import {
  AppServerResponseError,
  KeyedQueue,
  type RpcAppServerConnection
} from "../../../agent-runtime/index.ts"
import type { LocalBackend, OwnedLocalProject } from "../LocalBackend.ts"
import { canonicalCwd } from "./canonicalCwd.ts"
import { ListedProjects } from "./ListedProjects.ts"
import {
  backingCloudProjectId,
  localProjectById,
  ownedLocalProject,
  ownedLocalProjects
} from "./ownedLocalProject.ts"

export interface OwnedProjects {
  readonly projects: readonly OwnedLocalProject[]
  readonly owner: string | null
}

type ProjectMethod = keyof typeof projectMethods

/** Afterwards a spare session may wait in a folder of another project. */
const methodsThatMoveFolders: ReadonlySet<ProjectMethod> = new Set([
  "projects/link",
  "projects/remove",
  "projects/setRoots"
])

export interface ProjectBackend extends Pick<LocalBackend, "catalogueConnection"> {
  readonly connectionPool: Pick<LocalBackend["connectionPool"], "liveCatalogue">
  readonly host: Pick<LocalBackend["host"], "owner" | "systemDefaultProjectId">
  readonly spares: Pick<LocalBackend["spares"], "claim" | "drop" | "isFor">
}

/** The projects of this machine, which the runtime keeps, as the signed-in account has them. */
export class LocalProjectStore {
  readonly #backend: ProjectBackend
  readonly #listed = new ListedProjects()
  readonly #creations = new KeyedQueue<string>()
  /** By the id of a merged project, that of the one it is a part of now. */
  readonly #survivors = new Map<string, string>()

  constructor(backend: ProjectBackend) {
    this.#backend = backend
  }

  async projects(): Promise<readonly OwnedLocalProject[]> {
    return (await this.projectsWithOwner()).projects
  }

  projectsWithOwner(): Promise<OwnedProjects> {
    return this.#owned(this.#list())
  }

  async projectsIfLive(): Promise<readonly OwnedLocalProject[]> {
    const connection = this.#backend.connectionPool.liveCatalogue()
    return (await this.projectsWithOwnerIfLive(connection))?.projects ?? []
  }

  /** Null when nobody can be asked without starting a process. */
  async projectsWithOwnerIfLive(
    connection: RpcAppServerConnection | undefined
  ): Promise<OwnedProjects | null> {
    if (!this.#listed.peek() && !connection?.isOpen()) return null
    return this.#owned(this.#listed.read(() => listProjects(connection!)))
  }

  invalidateProjects(): void {
    this.#listed.forget()
  }

  /** Of a merged project it is the one that has it now, of a cloud project the local one before it. */
  async currentProjectId(projectId: string): Promise<string> {
    const id = this.followed(projectId)
    const projects = await this.projects().catch(() => [])
    return localProjectById(projects, id)?.id ?? id
  }

  /** The project that has this main folder, or a new one. */
  async createLocalProject(rootPath: string, name: string): Promise<OwnedLocalProject> {
    const folder = await canonicalCwd(rootPath)
    // Asked twice at once, the second one finds what the first one has made.
    return this.#creations.run(folder, async () => {
      const [projects, owner] = await Promise.all([this.#list(), this.#backend.host.owner()])
      const known = projects.find(({ rootPaths }) => rootPaths[0] === folder)
      if (known) return ownedLocalProject(known, owner)
      return this.#change("projects/create", { rootPath, name })
    })
  }

  /** Brings a folder into the local project of a cloud project, which may be that of the folder itself. */
  async linkLocalProject({
    rootPath,
    projectId,
    projectName
  }: {
    readonly rootPath: string
    /** Of the cloud project. */
    readonly projectId: string
    readonly projectName: string
  }): Promise<{ readonly link: FolderLink }> {
    const owner = await this.#backend.host.owner()
    const { project } = await this.#send(
      "projects/link",
      { rootPath, cloudProjectId: projectId, name: projectName, owner },
      AppServerLocalProjectLinkResponseSchema
    )
    this.#followMerge(project.id, project.mergedIds)
    return { link: { projectId: project.id, projectName, directoryPath: rootPath } }
  }

  /** Folders and cloud project stay. One that is gone already is no failure. */
  async removeLocalProject(projectId: string): Promise<void> {
    // Whoever removes a merged project does not mean the one that has its folders now.
    const project = localProjectById(await this.projects(), projectId)
    if (project) await this.#send("projects/remove", { id: project.id }, ack)
  }

  setLocalProjectCloud(
    id: string,
    cloudProjectId: string | null,
    owner: string | null | undefined
  ): Promise<OwnedLocalProject> {
    return this.#change("projects/setCloud", { id, cloudProjectId, owner })
  }

  /** The cloud project is gone. Its local project goes on without one. */
  async retireCloud(cloudProjectId: string): Promise<void> {
    const projects = await this.projects()
    const backed = projects.find((project) => backingCloudProjectId(project) === cloudProjectId)
    if (backed) await this.setLocalProjectCloud(backed.id, null, null)
  }

  async renameLocalProject(projectId: string, name: string): Promise<OwnedLocalProject> {
    const { id } = await this.requireLocalProject(projectId)
    return this.#change("projects/rename", { id, name })
  }

  /** The main folder first. */
  async setLocalProjectRoots(
    projectId: string,
    rootPaths: readonly string[]
  ): Promise<OwnedLocalProject> {
    const { id } = await this.requireLocalProject(projectId)
    return this.#change("projects/setRoots", { id, rootPaths: [...rootPaths] })
  }

  async requireLocalProject(projectId: string): Promise<OwnedLocalProject> {
    const project = localProjectById(await this.projects(), this.followed(projectId))
    if (project) return project
    throw localProjectNotFound(projectId)
  }

  protected followed(projectId: string): string {
    return this.#survivors.get(projectId) ?? projectId
  }

  #followMerge(projectId: string, mergedIds: readonly string[]): void {
    const merged = new Set(mergedIds)
    for (const [id, survivor] of this.#survivors) {
      if (merged.has(survivor)) this.#survivors.set(id, projectId)
    }
    for (const id of merged) this.#survivors.set(id, projectId)
  }

  #list(): Promise<readonly AppServerLocalProject[]> {
    return this.#listed.read(async () => listProjects(await this.#backend.catalogueConnection()))
  }

  async #owned(listing: Promise<readonly AppServerLocalProject[]>): Promise<OwnedProjects> {
    const [projects, owner] = await Promise.all([listing, this.#backend.host.owner()])
    return { projects: ownedLocalProjects(projects, owner), owner }
  }

  async #change<Method extends ProjectMethod>(
    method: Method,
    params: ParamsOf<Method>
  ): Promise<OwnedLocalProject> {
    const schema = AppServerLocalProjectMutationResponseSchema
    const { project } = await this.#send(method, params, schema)
    return ownedLocalProject(project, await this.#backend.host.owner())
  }

  async #send<Method extends ProjectMethod, Schema extends z.ZodType>(
    method: Method,
    params: ParamsOf<Method>,
    schema: Schema
  ): Promise<z.infer<Schema>> {
    const connection = await this.#backend.catalogueConnection()
    try {
      return await connection.requestParsed(method, params, schema)
    } finally {
      // Also after a failure: only the answer may have been lost.
      this.invalidateProjects()
      if (methodsThatMoveFolders.has(method)) this.#backend.spares.drop()
    }
  }
}

const listProjects = async (
  connection: RpcAppServerConnection
): Promise<readonly AppServerLocalProject[]> => {
  const schema = AppServerLocalProjectsListResponseSchema
  return (await connection.requestParsed("projects/list", {}, schema)).projects
}

export const localProjectNotFound = (projectId: string): AppServerResponseError =>
  new AppServerResponseError("not_found", `Local project not found: ${projectId}`)
