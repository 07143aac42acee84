import { z } from "zod"
import {
  connectionCredentialSchema,
  connectorSchema,
  consumerTypeSchema,
  type ConnectionCredential,
  type Connector,
  type IntegrationVisibility
} from "../records/connectors/Connector.ts"
import {
  credentialValueSchema,
  DEFAULT_CREDENTIALS_NAME,
  MAX_NAME_LENGTH
} from "../records/connectors/credentialFields.ts"
import {
  storeIntegrationSchema,
  type StoreIntegration
} from "../records/connectors/StoreIntegration.ts"
import { procedure } from "./procedures.ts"

/** A connector as far as a message mentions it. */
const connectorIntegrationSchema = z.object({
  id: z.string(),
  /** As the service's own records call it. */
  dbName: z.string(),
  displayName: z.string(),
  iconUrl: z.string().nullable()
})

const toolPermissionSchema = z.enum(["allow", "ask"])

/** By the connector's id, what its user has chosen. */
const preferencesSchema = z.record(
  z.string(),
  z.object({
    isEnabled: z.boolean().nullable(),
    toolPreferences: z.record(z.string(), toolPermissionSchema)
  })
)

const preferencesUpdateSchema = z.object({
  connectorId: z.string(),
  /** Null takes the choice back. */
  isEnabled: z.boolean().nullable().optional(),
  tools: z
    .array(z.object({ functionName: z.string().max(256), permission: toolPermissionSchema }))
    .max(1000)
    .optional()
})

/** How somebody would connect a server: what it says itself, and what it makes of the credentials. */
const detectedAuthMethods = [
  "NO_AUTH",
  "HTTP",
  "OAUTH2",
  /** It takes no clients that it doesn't know. */
  "OAUTH2_CLIENT_INFO_REQUIRED",
  "INVALID_HTTP",
  /** It doesn't answer, or it is no such server. */
  "INVALID"
] as const

const verificationSchema = z.object({
  authMethod: z.enum(detectedAuthMethods),
  /** Why a server is "INVALID" that is there: it speaks only the transport of before 2025, or it asks to wait. */
  trouble: z.enum(["old_transport", "busy"]).optional()
})

const serverSchema = z.object({
  server: z.url({ protocol: /^https?$/ }),
  headers: z.record(z.string(), z.string()).optional(),
  /** As whom the service signs in to a server that takes no clients that it doesn't know. */
  auth_data: z.object({ client_id: z.string(), client_secret: z.string().optional() }).optional()
})

const newConnectorSchema = serverSchema.extend({
  title: z.string().trim().min(1).max(200),
  description: z.string().trim().max(2000).optional()
})

const storeConnectorSchema = z.object({
  /** Of the template. */
  integrationId: z.string(),
  visibility: z.literal("PRIVATE"),
  title: z.string().trim().min(1).max(200),
  description: z.string().trim().max(2000),
  /** By their keys, with the empty text for what somebody has left out. */
  parameters: z.record(z.string(), z.string().max(65_536))
})

const toolSchema = z.object({
  name: z.string(),
  title: z.string().optional(),
  description: z.string().optional(),
  /** What the server says of the harm that it can do. */
  annotations: z
    .object({
      readOnlyHint: z.boolean().optional(),
      destructiveHint: z.boolean().optional(),
      idempotentHint: z.boolean().optional()
    })
    .optional(),
  /** Who may call it: the assistant, its apps, or both when absent. */
  visibility: z.array(z.enum(["model", "app"])).optional()
})

const functionPermissionSchema = z.object({
  integrationId: z.string(),
  integrationName: z.string(),
  functionName: z.string().max(256),
  permission: toolPermissionSchema
})

const ofIntegration = z.object({ integrationId: z.string() })
const credentialName = z.string().min(1).max(MAX_NAME_LENGTH)
const credentialSchema = ofIntegration.extend({
  name: credentialName,
  title: z.string().trim().min(1).max(200),
  credentialFields: z.array(credentialValueSchema).min(1).max(20),
  consumerType: consumerTypeSchema
})
const credentialsSchema = credentialSchema.pick({ integrationId: true, credentialFields: true })
const knownCredentialSchema = ofIntegration.extend({ credentialName })
const renamedCredentialSchema = knownCredentialSchema.extend({
  title: z.string().trim().min(1).max(200)
})
const disconnectSchema = ofIntegration.extend({ integrationName: z.string() })
const signInSchema = ofIntegration.extend({
  /** Where the browser goes afterwards. */
  appUrl: z.url(),
  /** The credential that the sign-in brings, or renews. */
  credential: z.object({ name: credentialName, title: z.string().max(200) }).optional()
})

export type ConnectorIntegration = z.infer<typeof connectorIntegrationSchema>
export type ConnectorTool = z.infer<typeof toolSchema>
export type ConnectorPreferences = z.infer<typeof preferencesSchema>
export type ConnectorPreferencesUpdate = z.infer<typeof preferencesUpdateSchema>
export type DetectedAuthMethod = (typeof detectedAuthMethods)[number]
export type ServerVerification = z.infer<typeof verificationSchema>
export type ConnectorServer = z.infer<typeof serverSchema>
export type NewConnector = z.infer<typeof newConnectorSchema>
export type NewStoreConnector = z.infer<typeof storeConnectorSchema>
export type NewCredential = z.infer<typeof credentialSchema>
export type ConnectorSignIn = z.infer<typeof signInSchema>

/** Nobody makes a connector global. */
export type SharedVisibility = Exclude<IntegrationVisibility, "GLOBAL">

/** Credentials come in, and none goes out. */
export interface ConnectorsHandlers {
  readonly connectorIntegrations: () => ConnectorIntegration[]
  readonly list: () => Connector[]
  /** By its name. */
  readonly connectorDetail: (name: string) => Connector
  readonly userCredentials: (id: string) => ConnectionCredential[]
  /** As its server lists them now. */
  readonly connectorTools: (id: string) => Promise<ConnectorTool[]>
  readonly connectorPreferences: () => ConnectorPreferences
  readonly updatePreferences: (update: ConnectorPreferencesUpdate) => void
  readonly verify: (server: ConnectorServer) => Promise<ServerVerification>
  readonly create: (connector: NewConnector) => Promise<Connector>
  readonly storeIntegrations: () => StoreIntegration[]
  readonly addStoreIntegration: (connector: NewStoreConnector) => Promise<Connector>
  readonly remove: (id: string) => void
  /**
   * Refuses with the message `CREDENTIALS_REJECTED` what the server refuses. "new" takes no name that
   * another credential has, "known" only such a one.
   */
  readonly saveCredential: (
    credential: NewCredential,
    name: "new" | "known" | "any"
  ) => Promise<void>
  readonly deleteCredential: (id: string, name: string) => void
  /** Changes what people call it. Its name stays. */
  readonly renameCredential: (id: string, name: string, title: string) => void
  /** Of all of its type. */
  readonly setDefaultCredential: (id: string, name: string) => void
  readonly connectWithoutAuth: (id: string) => Promise<void>
  readonly disconnect: (id: string) => void
  /** Lets others find the connector, who bring their own credentials; or takes that back. */
  readonly share: (id: string, visibility: SharedVisibility) => void
  /** Gives the address at which the person agrees. */
  readonly startSignIn: (signIn: ConnectorSignIn) => Promise<string>
}

/** The part of "integrations" with which people connect outside services. */
export const connectorProcedures = (handlers: ConnectorsHandlers) => ({
  connectorIntegrations: procedure
    .output(z.array(connectorIntegrationSchema))
    .query(() => handlers.connectorIntegrations()),
  /** Those that a chat can use, or could after a sign-in. */
  listForChat: procedure
    .output(z.object({ items: z.array(connectorSchema) }))
    .query(() => ({ items: handlers.list() })),
  connectorIntegrationsWithCredentialStatus: procedure
    .output(z.array(connectorSchema))
    .query(() => handlers.list()),
  connectorDetail: procedure
    .input(z.object({ connectorId: z.string() }))
    .output(connectorSchema)
    .query(({ input }) => handlers.connectorDetail(input.connectorId)),
  userCredentials: procedure
    .input(ofIntegration)
    .output(z.array(connectionCredentialSchema))
    .query(({ input }) => handlers.userCredentials(input.integrationId)),
  connectorTools: procedure
    .input(ofIntegration)
    .output(z.array(toolSchema))
    .query(({ input }) => handlers.connectorTools(input.integrationId)),
  connectorPreferences: procedure
    .output(preferencesSchema)
    .query(() => handlers.connectorPreferences()),
  updateConnectorPreferences: procedure
    .input(preferencesUpdateSchema)
    .mutation(({ input }) => handlers.updatePreferences(input)),
  saveFunctionPermissions: procedure
    .input(z.object({ permissions: z.array(functionPermissionSchema).max(1000) }))
    .mutation(({ input }) => {
      const byConnector = Map.groupBy(input.permissions, ({ integrationId }) => integrationId)
      for (const [connectorId, tools] of byConnector) {
        handlers.updatePreferences({ connectorId, tools })
      }
    }),
  /** A mutation, so that no header stands in an address. */
  verify: procedure
    .input(serverSchema)
    .output(verificationSchema)
    .mutation(({ input }) => handlers.verify(input)),
  createConnector: procedure
    .input(newConnectorSchema)
    .output(connectorSchema)
    .mutation(({ input }) => handlers.create(input)),
  /** The templates of the store. */
  storeIntegrations: procedure
    .output(z.array(storeIntegrationSchema))
    .query(() => handlers.storeIntegrations()),
  /** Makes a connector of a template. */
  addStoreIntegration: procedure
    .input(storeConnectorSchema)
    .output(connectorSchema)
    .mutation(({ input }) => handlers.addStoreIntegration(input)),
  deleteConnector: procedure
    .input(ofIntegration)
    .mutation(({ input }) => handlers.remove(input.integrationId)),
  /** The one credential of somebody who has no need for names. */
  createCredentials: procedure.input(credentialsSchema).mutation(({ input }) =>
    handlers.saveCredential(
      {
        ...input,
        name: DEFAULT_CREDENTIALS_NAME,
        title: DEFAULT_CREDENTIALS_NAME,
        consumerType: "User"
      },
      "any"
    )
  ),
  createCredential: procedure
    .input(credentialSchema)
    .mutation(({ input }) => handlers.saveCredential(input, "new")),
  updateCredential: procedure
    .input(credentialSchema)
    .mutation(({ input }) => handlers.saveCredential(input, "known")),
  deleteCredential: procedure
    .input(knownCredentialSchema)
    .mutation(({ input }) => handlers.deleteCredential(input.integrationId, input.credentialName)),
  renameCredential: procedure
    .input(renamedCredentialSchema)
    .mutation(({ input: { integrationId, credentialName, title } }) =>
      handlers.renameCredential(integrationId, credentialName, title)
    ),
  setDefaultCredential: procedure
    .input(knownCredentialSchema)
    .mutation(({ input }) =>
      handlers.setDefaultCredential(input.integrationId, input.credentialName)
    ),
  shareConnector: procedure
    .input(ofIntegration)
    .mutation(({ input }) => handlers.share(input.integrationId, "WORKSPACE")),
  unshareConnector: procedure
    .input(ofIntegration)
    .mutation(({ input }) => handlers.share(input.integrationId, "PRIVATE")),
  shareConnectorToOrganization: procedure
    .input(ofIntegration)
    .mutation(({ input }) => handlers.share(input.integrationId, "ORG")),
  unshareConnectorFromOrganization: procedure
    .input(ofIntegration)
    .mutation(({ input }) => handlers.share(input.integrationId, "PRIVATE")),
  connectWithoutAuth: procedure
    .input(ofIntegration)
    .mutation(({ input }) => handlers.connectWithoutAuth(input.integrationId)),
  disconnect: procedure
    .input(disconnectSchema)
    .mutation(({ input }) => handlers.disconnect(input.integrationId)),
  startOAuth: procedure
    .input(signInSchema)
    .output(z.object({ authUrl: z.url() }))
    .mutation(async ({ input }) => ({ authUrl: await handlers.startSignIn(input) }))
})
