import { z } from "zod"
import { ack } from "./fields.ts"

const AppServerLocalProjectSchema = z.object({
  id: z.string(),
  name: z.string(),
  /** Resolved paths, the main folder first. */
  rootPaths: z.array(z.string()),
  /** The cloud project behind it, and whose that is. */
  cloud: z.object({ projectId: z.string(), owner: z.string().nullish() }).nullish()
})
export type AppServerLocalProject = z.infer<typeof AppServerLocalProjectSchema>

export const GitWorktreeSchema = z.object({
  cwd: z.string(),
  /** Empty or null when none is checked out. */
  branch: z.string().nullish(),
  /** Since it left the main branch. Only where details were asked for. */
  changes: z.object({ files: z.number(), insertions: z.number(), deletions: z.number() }).nullish()
})
export type GitWorktree = z.infer<typeof GitWorktreeSchema>

const GitCheckoutSchema = z.object({
  repoPath: z.string(),
  isPrimary: z.boolean(),
  repoUrl: z.string().nullish(),
  root: z.string().nullish(),
  worktree: z.string().nullish(),
  branch: z.string().nullish(),
  baseBranch: z.string().nullish(),
  /** Why it could not be read; the fields above are missing then. */
  message: z.string().optional()
})
export type GitCheckout = z.infer<typeof GitCheckoutSchema>

export const AppServerLocalProjectsListResponseSchema = z.object({
  projects: z.array(AppServerLocalProjectSchema)
})
export const AppServerLocalProjectMutationResponseSchema = z.object({
  project: AppServerLocalProjectSchema
})
export const AppServerLocalProjectLinkResponseSchema = z.object({
  /** `mergedIds` name the projects that became a part of it. */
  project: AppServerLocalProjectSchema.extend({ mergedIds: z.array(z.string()) })
})
export const AppServerWorkspaceGitCheckoutsResponseSchema = z.object({
  checkouts: z.array(GitCheckoutSchema)
})
export const AppServerWorkspaceWorktreesListResponseSchema = z.object({
  repositoryBranch: z.string().nullish(),
  repositoryCwd: z.string().nullish(),
  /** The folder asked about, as it is called in the main checkout. */
  repositoryMappedCwd: z.string().nullish(),
  repositoryRoot: z.string().nullish(),
  worktrees: z.array(GitWorktreeSchema)
})
export const AppServerWorkspaceWorktreePruneResponseSchema = z.looseObject({})
/** What could not be saved, in words. */
const failures = z.array(z.string()).optional()
export const AppServerWorkspaceWorktreeLimitUpdateResponseSchema = z.object({
  failures,
  limit: z.number()
})
export const AppServerWorkspaceWorktreeAutoUpdateResponseSchema = z.object({
  failures,
  auto: z.boolean()
})

const id = z.string()
const owner = z.string().nullish()

/** Projects on this machine. */
export const projectMethods = {
  "projects/list": { params: z.object({}), result: AppServerLocalProjectsListResponseSchema },
  "projects/create": {
    params: z.object({ rootPath: z.string(), name: z.string() }),
    result: AppServerLocalProjectMutationResponseSchema
  },
  "projects/link": {
    params: z.object({
      rootPath: z.string(),
      cloudProjectId: z.string(),
      name: z.string(),
      owner
    }),
    result: AppServerLocalProjectLinkResponseSchema
  },
  "projects/setCloud": {
    /** Null ends the connection. */
    params: z.object({ id, cloudProjectId: z.string().nullable(), owner }),
    result: AppServerLocalProjectMutationResponseSchema
  },
  "projects/rename": {
    params: z.object({ id, name: z.string() }),
    result: AppServerLocalProjectMutationResponseSchema
  },
  "projects/setRoots": {
    params: z.object({ id, rootPaths: z.array(z.string()) }),
    result: AppServerLocalProjectMutationResponseSchema
  },
  "projects/remove": { params: z.object({ id }), result: ack }
}

/** Checkouts and worktrees of the projects' folders. */
export const gitMethods = {
  "workspace/git/checkouts": {
    params: z.object({ repoLocalPaths: z.array(z.string()), sessionCwd: z.string().nullable() }),
    result: AppServerWorkspaceGitCheckoutsResponseSchema
  },
  "workspace/git/worktrees/list": {
    params: z.object({ cwd: z.string(), includeDetails: z.boolean() }),
    result: AppServerWorkspaceWorktreesListResponseSchema
  },
  "workspace/git/worktrees/prune": {
    params: z.object({}),
    result: AppServerWorkspaceWorktreePruneResponseSchema
  },
  "workspace/git/worktrees/limit/update": {
    params: z.object({ limit: z.number() }),
    result: AppServerWorkspaceWorktreeLimitUpdateResponseSchema
  },
  "workspace/git/worktrees/auto/update": {
    params: z.object({ auto: z.boolean() }),
    result: AppServerWorkspaceWorktreeAutoUpdateResponseSchema
  }
}
