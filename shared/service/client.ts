import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const clientEnvSchema = z.object({
  /** The service's own web pages. */
  WENDLE_URL: z.string(),
  /** Whether this service has chats at all: some are there for code alone. */
  SERVES_CHAT: z.boolean(),
  WORK_PLUGINS_ENABLED: z.boolean(),
  /** Lets an organization's own administrators look behind the scenes. */
  ENABLE_DEBUG_FOR_ADMINS: z.boolean(),
  HELP_CENTER_URL: z.string().nullable(),
  TERMS_OF_SERVICE_URL: z.string().nullable(),
  PRIVACY_POLICY_URL: z.string().nullable(),
  /**
   * How the service hands on pictures of other sites, in the size that is needed: an address with `{url}`
   * and `{width}` in it. Older services have none.
   */
  THUMBNAIL_URL_TEMPLATE: z.string().optional(),
  /** No picture is shown whose page has one of these words in its address. */
  BLOCKED_IMAGE_SOURCES: z.array(z.string()).optional(),
  /** Pages of apps are shown on hosts below this one. Older services have none. */
  WEB_SANDBOX_URL: z.string().optional(),
  /** Where documents of the assistant are drawn. Without it the app does it on hosts of its own. */
  WEB_CANVAS_URL: z.string().optional(),
  /** The workspace's file service, as browsers reach it. It knows its users by their cookies. */
  ZIDOVA_BROWSER_URL: z.string().optional(),
  /** Writes down what is said in meetings while they go on. Older services have none. */
  RTT_WS_URL: z.string().optional(),
  /**
   * Where people talk with the assistant. Below the service's own address, since pages may connect to no other.
   * Older services have none.
   */
  VOICE_ROOM_URL: z.string().optional(),
  /** Where people change their own accounts; empty when this service leaves that to others. */
  NEXT_PUBLIC_ORY_API_URL: z.string(),
  /** Who keeps people's names and addresses: "ory", "keycloak" or another. */
  NEXT_PUBLIC_IDP_PROVIDER: z.string(),
  /** Names and addresses come from elsewhere, and nobody changes them here. */
  NEXT_PUBLIC_READ_ONLY_PROFILE: z.boolean(),
  /** Seconds after a sign-in in which the most delicate things may be done. */
  NEXT_PUBLIC_ORY_SESSION_TIMEOUT_PRIVILEGED_OPERATION: z.number().optional()
})

/** How the service is set up, the same for everybody, by the service's own names. */
export type ClientEnv = z.infer<typeof clientEnvSchema>

export interface ClientHandlers {
  readonly env: () => ClientEnv
}

export const clientRouter = (handlers: ClientHandlers) =>
  router({
    env: procedure.output(clientEnvSchema).query(() => handlers.env())
  })
