import { z } from "zod"

const textsByLocale = z.record(z.string(), z.string())

/** A name and a description, each by the code of its language. */
const localeSchema = z.object({
  name: textsByLocale.optional(),
  description: textsByLocale.optional()
})

const integrationVisibilitySchema = z.enum(["PRIVATE", "WORKSPACE", "ORG", "GLOBAL"])

/** Who may use a credential, from the fewest to the most. */
export const consumerTypeSchema = z.enum(["User", "Workspace", "Org", "System"])

const authMethodSchema = z.object({
  method_type: z.enum(["none", "oauth2", "bearer", "github_app", "slack_app", "linear_app"]),
  /** What each request to the server carries. */
  headers: z.array(z.object({ name: z.string(), is_required: z.boolean() })).optional(),
  /** Of OAuth: a person agrees in the browser ("authorization_code", when absent), or nobody needs to. */
  grant_type: z.string().optional(),
  token_endpoint_auth_method: z.string().nullish()
})

export const connectionCredentialSchema = z.object({
  name: z.string(),
  title: z.string().optional(),
  scope: consumerTypeSchema,
  authentication_type: z.string(),
  is_default: z.boolean(),
  /** Made by the person who asks; others only use it. */
  is_own: z.boolean().optional(),
  /** The connector's server has refused it. */
  is_refused: z.boolean().optional(),
  /** When the server last said anything of it. */
  checked_at: z.string().optional()
})

const toolConfigurationSchema = z.object({
  include: z.array(z.string()).optional(),
  exclude: z.array(z.string()).optional()
})

/** What follows from a connector's record for the person who asks. */
const computedInfoSchema = z.object({
  canCallConnector: z.boolean(),
  isConnected: z.boolean(),
  needsAuth: z.boolean(),
  hasInvalidCredentials: z.boolean(),
  /** A sign-in in the browser can be started. */
  hasAuthLink: z.boolean(),
  hasCredentials: z.boolean(),
  /** Connects with no credential at all. */
  hasEmptyAuth: z.boolean(),
  /** Connects with a token or other headers. */
  isHTTPAuth: z.boolean(),
  isCustomConnector: z.boolean(),
  isMCPConnector: z.boolean(),
  isIndexableConnector: z.boolean(),
  isFeaturedConnector: z.boolean(),
  canReconnect: z.boolean(),
  /** Who has switched it off, if anybody has. */
  blockedBy: z.enum(["admin", "user"]).optional(),
  adminToolConfigurations: z.array(toolConfigurationSchema)
})

/** An outside service that the assistant can be connected to, by the service's own names. */
export const connectorSchema = z.object({
  id: z.string(),
  /** A word for tool calls and addresses, such as "google_drive". */
  name: z.string(),
  /** As its creator calls it, in every language. */
  title: z.string().optional(),
  description: z.string().optional(),
  locale: localeSchema.optional(),
  /** What its server says of itself. */
  server_card: z
    .object({
      meta: z.object({ aiQuorvelMevrin: z.object({ locale: localeSchema.optional() }).optional() })
    })
    .optional(),
  icon_url: z.string().optional(),
  visibility: integrationVisibilitySchema,
  creator_id: z.string().nullable(),
  /** Made by those who run the service. */
  quorvel: z.boolean().optional(),
  /** The template of the store that it was made from. */
  template_ref: z.string().optional(),
  created_at: z.string().optional(),
  modified_at: z.string().optional(),
  supported_auth_methods: z.array(authMethodSchema),
  connection_credentials: z.array(connectionCredentialSchema),
  computedInfo: computedInfoSchema
})

export type IntegrationVisibility = z.infer<typeof integrationVisibilitySchema>
export type ConsumerType = z.infer<typeof consumerTypeSchema>
export type AuthMethod = z.infer<typeof authMethodSchema>
export type ConnectionCredential = z.infer<typeof connectionCredentialSchema>
export type ConnectorComputedInfo = z.infer<typeof computedInfoSchema>
export type Connector = z.infer<typeof connectorSchema>
