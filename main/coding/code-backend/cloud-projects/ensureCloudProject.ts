import { TRPCError } from "@trpc/server"
import type { FolderLink, NewRepository } from "#shared/service/code/projects.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import { backingCloudProjectId } from "../local/projects/ownedLocalProject.ts"
import type { FolderRoot } from "../local/projects/ProjectLinks.ts"
import type { CloudProjects, CloudRequest } from "./CloudProjects.ts"
import { cloudRepositoriesForCreate } from "./cloudRepositoriesForCreate.ts"
import { createRecordedProject } from "./createRecordedProject.ts"
import { inspectEligibleRoot } from "./inspectEligibleRoot.ts"

type Local = Pick<LocalCode, "localProjects" | "owner" | "projectLinks">

/** Creations under way, by account and by what they are for. Whoever asks meanwhile gets the same. */
const pendingCloudProjects = new Map<string, Promise<unknown>>()

/** The id of the cloud project behind one of this machine, which is made when there is none. */
export async function ensureCloudProject(
  cloudProjects: CloudProjects,
  { forwardedHeaders }: CloudRequest,
  localCode: Local,
  project: OwnedLocalProject
): Promise<string> {
  const backing = backingCloudProjectId(project)
  if (backing !== null) return backing
  // First: while nobody knows the account, its own cloud project looks like another's.
  const owner = await requireOwner(localCode)
  if (project.cloud) throw ofOtherAccount()
  return once(pendingKey(owner, project.id), async () => {
    // The caller may have read the project before somebody else gave it one.
    const projects = await localCode.localProjects.list()
    const current = projects.find(({ id }) => id === project.id)
    return (
      (current && backingCloudProjectId(current)) ??
      createCloudProject(cloudProjects, forwardedHeaders, localCode, project, owner)
    )
  })
}

export async function createCloudProject(
  cloudProjects: CloudProjects,
  forwardedHeaders: CloudRequest["forwardedHeaders"],
  localCode: Local,
  project: OwnedLocalProject,
  owner: string
): Promise<string> {
  const root = await cloudBackableRoot(localCode, project)
  if (!root) {
    const message = "The project folder is not an eligible project root."
    throw new TRPCError({ code: "BAD_REQUEST", message })
  }
  // Without the page's signal: what has begun is finished or taken back, also when the page has gone.
  const { cloudProjectId } = await createRecordedProject(
    cloudProjects,
    { forwardedHeaders },
    {
      key: pendingKey(owner, project.id),
      project: { name: project.name, repositories: cloudRepositoriesForCreate(root) },
      record: (cloudId) => localCode.localProjects.setCloud(project.id, cloudId, owner)
    }
  )
  return cloudProjectId
}

interface FolderProject {
  readonly rootPath: string
  readonly projectName: string
  readonly instructions?: string | undefined
  /** That of the folder's remote when absent. */
  readonly repositories?: readonly NewRepository[] | undefined
}

/** For a folder that somebody has chosen, which may belong to a project of this machine already. */
export async function createCloudProjectForFolder(
  cloudProjects: CloudProjects,
  request: CloudRequest,
  localCode: Local,
  { rootPath, projectName, instructions, repositories }: FolderProject
): Promise<{ readonly link: FolderLink; readonly cloudProjectId: string }> {
  const getLinks = () => localCode.projectLinks
  const { projectLinks, root } = await inspectEligibleRoot(getLinks, request, rootPath)
  const { directoryPath } = root
  const owner = await requireOwner(localCode)
  return once(pendingKey(owner, directoryPath), async () => {
    const link = await projectLinks.savedLink(directoryPath)
    const projects = await localCode.localProjects.list()
    const holder = projects.find(({ id }) => id === link?.projectId)
    if (link && holder) {
      return {
        link,
        cloudProjectId: await ensureCloudProject(cloudProjects, request, localCode, holder)
      }
    }
    const { cloudProjectId, recorded } = await createRecordedProject(
      cloudProjects,
      { forwardedHeaders: request.forwardedHeaders },
      {
        key: pendingKey(owner, directoryPath),
        project: {
          name: projectName,
          instructions,
          repositories: repositories ?? cloudRepositoriesForCreate(root)
        },
        record: (projectId) =>
          projectLinks.link({ rootPath: directoryPath, projectId, projectName })
      }
    )
    return { ...recorded, cloudProjectId }
  })
}

/** The project's main folder, unless it is only a part of a checkout. */
export async function cloudBackableRoot(
  { projectLinks }: Pick<Local, "projectLinks">,
  { rootPaths }: Pick<OwnedLocalProject, "rootPaths">
): Promise<FolderRoot | null> {
  const [rootPath] = rootPaths
  if (rootPath === undefined) return null
  const { eligible, root } = await projectLinks.inspectRoot({ rootPath })
  return eligible && root?.directoryPath === rootPath ? root : null
}

/** For what only the cloud does. */
export function requireBackingCloudProjectId(project: OwnedLocalProject): string {
  const backing = backingCloudProjectId(project)
  if (backing !== null) return backing
  if (project.cloud) throw ofOtherAccount()
  throw new TRPCError({ code: "BAD_REQUEST", message: "This project has no cloud project." })
}

async function requireOwner(localCode: Pick<Local, "owner">): Promise<string> {
  const owner = await localCode.owner()
  if (owner !== null) return owner
  const message = "Could not tell which account is signed in. Try again."
  throw new TRPCError({ code: "PRECONDITION_FAILED", message })
}

const ofOtherAccount = (): TRPCError => {
  const message = "This project's cloud project belongs to another account."
  return new TRPCError({ code: "BAD_REQUEST", message })
}

const pendingKey = (owner: string, id: string): string => JSON.stringify([owner, id])

function once<Created>(key: string, create: () => Promise<Created>): Promise<Created> {
  const pending = pendingCloudProjects.get(key)
  if (pending) return pending as Promise<Created>
  const creation = create().finally(() => pendingCloudProjects.delete(key))
  pendingCloudProjects.set(key, creation)
  return creation
}
