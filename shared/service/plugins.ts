import { z } from "zod"
import {
  pluginComponentKindSchema,
  pluginComponentNameSchema,
  pluginIdSchema
} from "../records/plugins/pluginIds.ts"
import { procedure, router } from "./procedures.ts"
import { proposalRequestSchema, type ProposalRequest } from "./proposals.ts"
import { primitiveRelationSchema, shareSchema, sharesChangeSchema, type Share } from "./shares.ts"

const componentsSchema = z.array(z.object({ name: z.string(), description: z.string() }))

const pluginSchema = z.object({
  id: pluginIdSchema,
  /** By which texts mention it. */
  name: z.string(),
  displayName: z.string(),
  description: z.string(),
  /** A drawing that its author has made. */
  icon: z.unknown().optional(),
  /** "ready" once it can be used. */
  status: z.string(),
  skills: componentsSchema,
  connectors: componentsSchema,
  commands: componentsSchema,
  agents: componentsSchema,
  sharing: z.object({ scope: z.enum(["private", "workspace"]) }),
  /** Under which people share it. Null for those that come with the service. */
  registry: z.object({ pluginId: pluginIdSchema }).nullable(),
  /** Who has made it. Null for those that come with the service. */
  owner: z.object({ id: z.string(), name: z.string() }).nullable()
})

const componentRequest = z.object({
  pluginId: pluginIdSchema,
  kind: pluginComponentKindSchema,
  name: pluginComponentNameSchema
})

const componentSchema = z.object({
  kind: pluginComponentKindSchema,
  name: z.string(),
  /** With its front matter. Null for what is no text, such as a connector. */
  markdown: z.string().nullable()
})

/** A form with the plugin's folder, as a ZIP file, in `file`. */
const uploadSchema = z
  .instanceof(FormData)
  .transform((form) => ({ file: form.get("file") }))
  .pipe(z.object({ file: z.instanceof(File) }))

const ofPlugin = z.object({ pluginId: pluginIdSchema })

const changeSharesSchema = ofPlugin.extend(sharesChangeSchema.shape)

const sharingScopeSchema = ofPlugin.extend({
  sharingScope: pluginSchema.shape.sharing.shape.scope,
  /** What everybody in the workspace may do: to use it, unless this says more. */
  workspaceRelation: primitiveRelationSchema.exactOptional()
})

export type Plugin = z.infer<typeof pluginSchema>
export type PluginComponent = z.infer<typeof componentSchema>
export type PluginComponentRequest = z.infer<typeof componentRequest>
export type PluginSharesChange = z.infer<typeof changeSharesSchema>
export type PluginSharingScope = z.infer<typeof sharingScopeSchema>

export interface PluginsHandlers {
  readonly list: () => Plugin[]
  readonly get: (pluginId: string) => Plugin
  readonly component: (request: PluginComponentRequest) => PluginComponent
  readonly upload: (file: File) => Promise<Plugin>
  readonly remove: (pluginId: string) => void
  readonly shares: (pluginId: string) => Share[]
  readonly changeShares: (change: PluginSharesChange) => void
  readonly setSharingScope: (request: PluginSharingScope) => void
  readonly saveProposal: (request: ProposalRequest) => Plugin
}

export const pluginsRouter = (handlers: PluginsHandlers) =>
  router({
    /** Those that the user can use: own ones, and what others share. */
    list: procedure
      .output(z.object({ plugins: z.array(pluginSchema) }))
      .query(() => ({ plugins: handlers.list() })),
    get: procedure
      .input(ofPlugin)
      .output(pluginSchema)
      .query(({ input }) => handlers.get(input.pluginId)),
    component: procedure
      .input(componentRequest)
      .output(componentSchema)
      .query(({ input }) => handlers.component(input)),
    /** The reason of a refusal is a `PluginUploadRefusal`. */
    upload: procedure
      .input(uploadSchema)
      .output(pluginSchema)
      .mutation(({ input }) => handlers.upload(input.file)),
    /** For everybody. Only its owner can. */
    remove: procedure.input(ofPlugin).mutation(({ input }) => handlers.remove(input.pluginId)),
    /** Those of others. Its owner has none. */
    shares: procedure
      .input(ofPlugin)
      .output(z.array(shareSchema))
      .query(({ input }) => handlers.shares(input.pluginId)),
    changeShares: procedure
      .input(changeSharesSchema)
      .mutation(({ input }) => handlers.changeShares(input)),
    setSharingScope: procedure
      .input(sharingScopeSchema)
      .mutation(({ input }) => handlers.setSharingScope(input)),
    /** Saves it as the answer proposes it. Whoever saves it again gets the same plugin. */
    saveProposal: procedure
      .input(proposalRequestSchema)
      .output(pluginSchema)
      .mutation(({ input }) => handlers.saveProposal(input))
  })
