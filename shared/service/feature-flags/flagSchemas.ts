import { z } from "zod"

/** The flags that the app knows, each with what it may be. The service has more of them. */
export const FLAG_SCHEMAS = {
  baby_steps: z.boolean(),
  chat_work_migrated: z.boolean(),
  cmdk_omnibar: z.boolean(),
  connections_unified_page: z.boolean(),
  constant_yapping: z.boolean(),
  /** Bots. */
  dadivud: z.boolean(),
  optimus_prime: z.boolean(),
  oska_desktop_linux_download: z.boolean(),
  /** The desktop's own tools in Work chats. */
  oska_work_app_provided_tools: z.boolean(),
  /** Tools of the user's programs in Work chats. */
  oska_work_local_mcp: z.boolean(),
  /** The pages with the service's web apps. */
  quorvel_apps: z.boolean(),
  quorvel_apps_side_panel: z.boolean(),
  /** Tools that apps in the side panel offer. */
  quorvel_apps_webmcp: z.boolean(),
  regles_du_jeu: z.boolean(),
  /** How new replies are marked. */
  unread_notifications: z.string(),
  zrk_subscription_single_flight: z.boolean()
} as const

export type FeatureFlag = keyof typeof FLAG_SCHEMAS
export type FlagValue<Flag extends FeatureFlag> = z.infer<(typeof FLAG_SCHEMAS)[Flag]>
