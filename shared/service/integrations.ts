import { z } from "zod"
import { appNeeds } from "../records/mcp-apps/appNeeds.ts"
import { appProviderSchema, type AppProvider } from "../records/mcp-apps/AppProvider.ts"
import { connectorProcedures, type ConnectorsHandlers } from "./connectors.ts"
import { procedure, router } from "./procedures.ts"

/** The page of an app, and what its server says that it needs. */
const uiResourceSchema = z.object({
  /** Where the page can be read once: it may be large. */
  htmlUrl: z.string(),
  ...appNeeds,
  /** Of the sandbox, for this app alone. */
  domain: z.string()
})

/** An answer of an integration's server in the terms of its own protocol. */
const serverAnswerSchema = z.looseObject({})

const inApp = { provider: appProviderSchema }
const readUiResourceSchema = z.object({
  ...inApp,
  uri: z.string(),
  htmlByUrl: z.literal(true),
  /** For plugins. */
  toolCallId: z.string().optional()
})
const callToolSchema = z.object({
  ...inApp,
  name: z.string(),
  arguments: z.record(z.string(), z.unknown()).optional()
})
const readResourceSchema = z.object({ ...inApp, uri: z.string() })

export type UiResource = z.infer<typeof uiResourceSchema>
export type ServerAnswer = z.infer<typeof serverAnswerSchema>

export interface IntegrationsHandlers extends ConnectorsHandlers {
  readonly readUiResource: (input: z.infer<typeof readUiResourceSchema>) => Promise<UiResource>
  readonly listTools: (provider: AppProvider) => Promise<ServerAnswer>
  readonly callTool: (input: z.infer<typeof callToolSchema>) => Promise<ServerAnswer>
  readonly listResources: (provider: AppProvider) => Promise<ServerAnswer>
  readonly readResource: (input: z.infer<typeof readResourceSchema>) => Promise<ServerAnswer>
}

export const integrationsRouter = (handlers: IntegrationsHandlers) =>
  router({
    ...connectorProcedures(handlers),
    readUiResource: procedure
      .input(readUiResourceSchema)
      .output(uiResourceSchema)
      .query(({ input }) => handlers.readUiResource(input)),
    /** Those that apps may call. */
    listTools: procedure
      .input(z.object(inApp))
      .output(serverAnswerSchema)
      .query(({ input }) => handlers.listTools(input.provider)),
    callTool: procedure
      .input(callToolSchema)
      .output(serverAnswerSchema)
      .mutation(({ input }) => handlers.callTool(input)),
    listResources: procedure
      .input(z.object(inApp))
      .output(serverAnswerSchema)
      .query(({ input }) => handlers.listResources(input.provider)),
    readResource: procedure
      .input(readResourceSchema)
      .output(serverAnswerSchema)
      .query(({ input }) => handlers.readResource(input))
  })
