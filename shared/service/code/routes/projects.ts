import { z } from "zod"
import { mutation, nothing, pagedQuery, query } from "../../route.ts"
import {
  CloudProjectSchema,
  FolderLinkSchema,
  FoldersMissingSchema,
  NewRepositorySchema,
  ProjectSchema,
  RepositoryDraftSchema,
  ResolvedRootSchema,
  SavedLinkSchema
} from "../projects.ts"

export const projectRoutes = {
  /** The first page has all projects of this machine, or says why it has none of them. */
  list: pagedQuery(
    {},
    { items: z.array(ProjectSchema), foldersMissing: FoldersMissingSchema.optional() }
  ),
  /** With `isFresh`, what the cloud knows of it is never an older answer: it is there or missing. */
  byId: query(z.object({ id: z.string(), isFresh: z.boolean().optional() }), ProjectSchema),
  /** Where sessions without a project are listed. */
  getSystemDefault: query(nothing, ProjectSchema),
  /** In the cloud. */
  create: mutation(
    z.object({
      name: z.string(),
      instructions: z.string().optional(),
      repositories: z.array(NewRepositorySchema)
    }),
    CloudProjectSchema
  ),
  /** The project that has this main folder, or a new one. */
  createLocal: mutation(z.object({ rootPath: z.string(), name: z.string() }), ProjectSchema),
  update: mutation(
    z.object({
      id: z.string(),
      name: z.string().optional(),
      instructions: z.string().optional(),
      repositories: z.array(RepositoryDraftSchema).optional()
    }),
    ProjectSchema
  ),
  /** Folders stay, and so does the cloud project of a local one. */
  delete: mutation(z.object({ id: z.string() }), nothing)
}

const link = z.object({ link: FolderLinkSchema })

/** Folders of this machine and the projects they belong to. */
export const projectLinkRoutes = {
  resolveRoot: query(z.object({ rootPath: z.string(), readOnly: z.boolean() }), ResolvedRootSchema),
  pickerLoad: mutation(
    z.object({ rootPath: z.string(), cursor: z.string().nullish() }),
    z.object({
      candidates: z.object({
        items: z.array(
          z.object({ projectId: z.string(), name: z.string(), recommended: z.boolean() })
        ),
        nextCursor: z.string().nullable()
      }),
      savedLink: SavedLinkSchema.optional()
    })
  ),
  link: mutation(
    z.object({ rootPath: z.string(), projectId: z.string(), projectName: z.string() }),
    link
  ),
  unlink: mutation(z.object({ projectId: z.string(), directoryPath: z.string() }), nothing),
  createCloudProject: mutation(
    z.object({
      rootPath: z.string(),
      projectName: z.string(),
      instructions: z.string().optional(),
      /** That of the folder's remote when absent. */
      repositories: z.array(NewRepositorySchema).optional()
    }),
    link.extend({ cloudProjectId: z.string() })
  ),
  /** The main folder first. */
  setFolders: mutation(
    z.object({ projectId: z.string(), rootPaths: z.array(z.string()) }),
    ProjectSchema
  )
}
