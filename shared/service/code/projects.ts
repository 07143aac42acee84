import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"

/** A repository that a cloud project works with. */
export const RepositoryDraftSchema = z.object({
  repoUrl: z.string(),
  provider: z.enum(["github", "gitlab"]),
  repoId: z.string(),
  repoOwner: z.string(),
  repoName: z.string(),
  defaultBranch: z.string()
})
export type RepositoryDraft = z.infer<typeof RepositoryDraftSchema>

/** One for a new project. Of a folder's remote only these two are known, and the cloud finds the rest. */
export const NewRepositorySchema = RepositoryDraftSchema.partial().required({
  repoUrl: true,
  defaultBranch: true
})
export type NewRepository = z.infer<typeof NewRepositorySchema>

export const CloudProjectSchema = z.object({
  kind: z.literal("cloud"),
  id: z.string(),
  name: z.string(),
  repositories: z.array(z.union([RepositoryDraftSchema, z.object({ directoryPath: z.string() })])),
  instructions: z.string().optional(),
  /** Sessions without a project are listed under it. */
  isDefault: z.boolean(),
  isReadOnly: z.boolean()
})
export type CloudProject = z.infer<typeof CloudProjectSchema>

const LocalProjectSchema = z.object({
  kind: z.literal("local"),
  id: z.string(),
  name: z.string(),
  /** The main folder first. */
  rootPaths: z.array(z.string()),
  cloudProjectId: z.string().nullable(),
  /** Null also while the cloud is away. */
  cloudProject: CloudProjectSchema.nullable()
})
export type LocalProject = z.infer<typeof LocalProjectSchema>

export const ProjectSchema = z.discriminatedUnion("kind", [CloudProjectSchema, LocalProjectSchema])
export type Project = z.infer<typeof ProjectSchema>

/**
 * Why a list is without the projects of this machine. Those that are "coming" are told of once they can be
 * read; what did not start is "away" until somebody asks again.
 */
export const FoldersMissingSchema = z.enum(["coming", "away"])
export type FoldersMissing = z.infer<typeof FoldersMissingSchema>

/** A folder of this machine in a project. */
export const FolderLinkSchema = z.object({
  /** Of the local project. */
  projectId: z.string(),
  projectName: z.string(),
  directoryPath: z.string()
})
export type FolderLink = z.infer<typeof FolderLinkSchema>

/** The project that has a folder already. */
export const SavedLinkSchema = FolderLinkSchema.extend({
  /** Another project may take the folder, if that one has a side in the cloud. */
  canMove: z.boolean()
})
export type SavedLink = z.infer<typeof SavedLinkSchema>

/** What a chosen folder is. */
export const ResolvedRootSchema = z.object({
  /** It can be a project. */
  eligible: z.boolean(),
  root: z
    .object({
      directoryPath: z.string(),
      directoryName: z.string(),
      git: z
        .object({
          githubRepoUrl: z.string().optional(),
          defaultBranch: z.string().optional(),
          currentBranch: z.string().optional()
        })
        .optional()
    })
    .optional(),
  savedLink: SavedLinkSchema.optional()
})
export type ResolvedRoot = z.infer<typeof ResolvedRootSchema>

/** A folder in which a session can work. */
export const CheckoutSchema = z.object({
  cwd: z.string(),
  branch: z.string().nullable(),
  isCurrent: z.boolean(),
  changes: z.object({ files: z.number(), insertions: z.number(), deletions: z.number() }).optional()
})
export type Checkout = z.infer<typeof CheckoutSchema>

const asked = { repoPath: z.string(), isPrimary: z.boolean() }

/** What git says of one of a session's folders. */
export const GitCheckoutSchema = z.discriminatedUnion("ok", [
  z.object({
    ok: z.literal(true),
    ...asked,
    repoUrl: z.string().nullable(),
    root: z.string(),
    worktree: z.string().optional(),
    branch: z.string().nullable(),
    baseBranch: z.string().nullable()
  }),
  z.object({ ok: z.literal(false), ...asked, repoUrl: z.null(), message: z.string() })
])
export type GitCheckout = z.infer<typeof GitCheckoutSchema>

/** How much a model may think: the levels that have a name in each language. */
export const NAMED_REASONING_EFFORTS = [
  "none",
  "minimal",
  "low",
  "medium",
  "high",
  "xhigh"
] as const

export const ModelCatalogueSchema = z.object({
  activeModelId: z.string(),
  /** What is wrong in the settings file, one line each. */
  configWarnings: z.array(z.string()),
  models: z.array(
    z.object({
      id: z.string(),
      label: z.string(),
      providerModel: z.string().optional(),
      reasoningEfforts: z.array(z.string()),
      currentReasoningEffort: z.string().optional()
    })
  )
})
export type ModelCatalogue = z.infer<typeof ModelCatalogueSchema>

/** A skill on this machine: of one project's folder, or of all. */
export const HostSkillSchema = z.object({
  name: z.string(),
  description: z.string(),
  body: z.string(),
  /** Texts by their path within the skill. */
  assets: z.record(z.string(), z.string()),
  version: z.string(),
  enabled: z.boolean(),
  projectId: z.string().nullable(),
  directoryPath: z.string().nullable()
})
export type HostSkill = z.infer<typeof HostSkillSchema>

/** Sessions of other agent programs on their way into this one. */
export const ImportJobSchema = z.object({
  id: z.string(),
  status: knownText<"running" | "completed" | "failed">(),
  revision: z.number()
})
export type ImportJob = z.infer<typeof ImportJobSchema>
