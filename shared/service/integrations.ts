import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/** An outside service that the assistant can be connected to. */
const connectorIntegrationSchema = z.object({
  id: z.string(),
  /** As the service's own records call it. */
  dbName: z.string(),
  displayName: z.string(),
  iconUrl: z.string().nullable()
})

export type ConnectorIntegration = z.infer<typeof connectorIntegrationSchema>

export interface IntegrationsHandlers {
  readonly connectorIntegrations: () => ConnectorIntegration[]
}

export const integrationsRouter = (handlers: IntegrationsHandlers) =>
  router({
    connectorIntegrations: procedure
      .output(z.array(connectorIntegrationSchema))
      .query(() => handlers.connectorIntegrations())
  })
