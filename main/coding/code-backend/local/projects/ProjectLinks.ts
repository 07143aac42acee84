/*
 * Finds out what a chosen folder is, which project holds it, and adds it to a project or takes it
 * out. Paths are made canonical before they are matched against the folders of the projects, while
 * changes go through the shared store, which drops its listing after each of them. Linking takes
 * one of two ways: with a cloud project behind the target the runtime joins the folder to that
 * one, and otherwise the roots of the local project are extended.
 */
import { stat } from "node:fs/promises"
import { basename } from "node:path"
import {
  AppServerWorkspaceGitCheckoutsResponseSchema,
  type GitCheckout
} from "#shared/desktop/agent-runtime/projects.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { FolderLink, ResolvedRoot, SavedLink } from "#shared/service/code/projects.ts"
import { toWebAddress } from "#shared/service/code/repositories/normalizeRepoUrl.ts"
import { AppServerResponseError } from "../../../agent-runtime/index.ts"
import type { LocalBackend, OwnedLocalProject } from "../LocalBackend.ts"
import { canonicalCwd } from "./canonicalCwd.ts"
import type { LocalProjectStore } from "./LocalProjectStore.ts"
import { backingCloudProjectId } from "./ownedLocalProject.ts"

export type FolderRoot = NonNullable<ResolvedRoot["root"]>

/**
 * Applies to the folder check and to the checkout query separately, so an inspection can take
 * longer than this.
 */
const INSPECT_TIMEOUT_MS = 5000

/** Folders that somebody chooses for a project. */
export class ProjectLinks {
  readonly #backend: Pick<LocalBackend, "catalogueConnection">
  readonly #projects: LocalProjectStore

  constructor(backend: Pick<LocalBackend, "catalogueConnection">, projects: LocalProjectStore) {
    this.#backend = backend
    this.#projects = projects
  }

  /** What the folder is: within a repository, the whole checkout. */
  async inspectRoot({
    rootPath
  }: {
    readonly rootPath: string
  }): Promise<Pick<ResolvedRoot, "eligible" | "root">> {
    const folder = await canonicalCwd(rootPath)
    // A missing folder, a drive that does not answer and a plain file all end as not eligible,
    // without an error.
    const isFolder = withTimeout(INSPECT_TIMEOUT_MS, stat(folder)).then(
      (found) => found.isDirectory(),
      () => false
    )
    if (!(await isFolder)) return { eligible: false }
    const checkout = await withTimeout(INSPECT_TIMEOUT_MS, this.#readCheckout(folder))
    return { eligible: true, root: await describeRoot(folder, checkout) }
  }

  async resolveRoot(input: { readonly rootPath: string }): Promise<ResolvedRoot> {
    const { eligible, root } = await this.inspectRoot(input)
    // Looks up the described directory, not the chosen one: for `work/src` in a checkout at
    // `work`, the project of `work` is found.
    const savedLink = root && (await this.savedLink(root.directoryPath))
    return { eligible, ...(root && { root }), ...(savedLink && { savedLink }) }
  }

  /** The project that has the folder already. */
  async savedLink(directoryPath: string): Promise<SavedLink | undefined> {
    const project = findHolder(await this.#projects.projects(), directoryPath)
    if (!project) return undefined
    // Any cloud state prevents a move, also that of another account, whose project id is not
    // shown.
    const { id: projectId, name: projectName, rootPaths, cloud } = project
    // The whole project moves: one with more folders would lose them, too.
    return { projectId, projectName, directoryPath, canMove: !cloud && rootPaths.length === 1 }
  }

  /** The project may be one of this machine, or one of the cloud. It is called `projectName` afterwards. */
  async link(input: {
    readonly rootPath: string
    readonly projectId: string
    readonly projectName: string
  }): Promise<{ readonly link: FolderLink }> {
    const { rootPath, projectId, projectName } = input
    // The id may be a merged one or that of a cloud project. It is turned into the local id before
    // the search below.
    const [projects, id] = await Promise.all([
      this.#projects.projects(),
      this.#projects.currentProjectId(projectId)
    ])
    const project = projects.find((each) => each.id === id)
    // An id without a local project is taken for a cloud one. A local project gives the id of its
    // cloud project, or null if this account sees none behind it.
    const cloudId = project ? backingCloudProjectId(project) : projectId
    const directoryPath = await canonicalCwd(rootPath)
    // Taken from the listing of before the link, so `holder` still has the old name when it is
    // compared below.
    const holder = findHolder(projects, directoryPath)
    if (cloudId !== null) {
      const linked = await this.#projects.linkLocalProject({ ...input, projectId: cloudId })
      // The folder's own project is that of the cloud project now.
      if (!project && holder && holder.name !== projectName) {
        // Renames by the id in the answer, as the folder may have ended up in another project than
        // `holder`.
        await this.#projects.renameLocalProject(linked.link.projectId, projectName)
      }
      return linked
    }
    // A folder is not taken from another local project, not even when it is just one of its
    // further folders.
    if (holder && holder.id !== id) {
      const message = `${basename(directoryPath)} belongs to the project ${holder.name}`
      throw new AppServerResponseError("conflict", message)
    }
    if (!holder) {
      // Appended last, so the main folder stays first. `project` is set here: without one,
      // `cloudId` would be `projectId` and the way above would have returned. A folder that the
      // project already has needs no change.
      await this.#projects.setLocalProjectRoots(id, [...project!.rootPaths, directoryPath])
    }
    return { link: { projectId: id, projectName, directoryPath } }
  }

  /** The last folder stays, and the project ends its connection with the cloud. */
  async unlink({
    projectId,
    directoryPath
  }: Pick<FolderLink, "projectId" | "directoryPath">): Promise<void> {
    const project = await this.#projects.requireLocalProject(projectId)
    // Compared as it is given, so the path must be written as the project stores it.
    const others = project.rootPaths.filter((folder) => folder !== directoryPath)
    // With a cloud project behind it, [a] without a keeps its root and loses the cloud; [a, b]
    // without b becomes [a] and stays connected.
    if (others.length === 0 && backingCloudProjectId(project) !== null) {
      await this.#projects.setLocalProjectCloud(project.id, null, null)
    } else {
      await this.#projects.setLocalProjectRoots(project.id, others)
    }
  }

  async #readCheckout(folder: string): Promise<GitCheckout | undefined> {
    const connection = await this.#backend.catalogueConnection()
    const { checkouts } = await connection.requestParsed(
      "workspace/git/checkouts",
      { repoLocalPaths: [folder], sessionCwd: null },
      AppServerWorkspaceGitCheckoutsResponseSchema
    )
    // One folder was asked for, so the first entry is its checkout; an empty answer gives
    // undefined.
    return checkouts[0]
  }
}

async function describeRoot(
  folder: string,
  checkout: GitCheckout | undefined
): Promise<FolderRoot> {
  const directoryPath = checkout?.root ? await canonicalCwd(checkout.root) : folder
  // Of a whole drive, the path is the only name.
  const directoryName = basename(directoryPath) || directoryPath
  // Without a checkout the `git` key is missing, which tells a plain folder from a repository.
  if (!checkout?.root) return { directoryPath, directoryName }
  const { repoUrl, baseBranch, branch } = checkout
  return {
    directoryPath,
    directoryName,
    git: {
      ...(repoUrl && { githubRepoUrl: toWebAddress(repoUrl) }),
      ...(baseBranch && { defaultBranch: baseBranch }),
      ...(branch && { currentBranch: branch })
    }
  }
}

/** The project with this main folder, or else one that has it beside others. */
const findHolder = (
  projects: readonly OwnedLocalProject[],
  folder: string
): OwnedLocalProject | undefined =>
  projects.find(({ rootPaths }) => rootPaths[0] === folder) ??
  projects.find(({ rootPaths }) => rootPaths.includes(folder))
