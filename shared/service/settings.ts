import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const settingLevel = z.enum(["organization", "workspace", "user"])

/** Where a setting got its value. */
export type SettingLevel = z.infer<typeof settingLevel>

const setting = <Value extends z.ZodType>(value: Value) =>
  // The service's own value has no level.
  z.object({ value, level: settingLevel.optional() })
const flag = setting(z.boolean())

const settingsSchema = z.object({
  chatTabEnabled: flag,
  codeTabEnabled: flag,
  workTabEnabled: flag,
  /** Older services do not know it: see `withWorkAccessDefault`. */
  workAccessEnabled: flag.optional(),
  chatAudioTranscriptionEnabled: flag,
  chatConnectorMcpEnabled: flag,
  chatToolMemoriesEnabled: flag,
  /** Whether meetings may be recorded here. Older services know of none. */
  desktopRecordingEnabled: flag.optional(),
  /** Whether people may speak instead of typing, in any program. Older services know nothing of it. */
  desktopWhisperEnabled: flag.optional(),
  documentLibraryEnabled: flag,
  /** Whether what happens on this machine may be reported to the service's makers. */
  externalMonitoringEnabled: flag,
  knowledgeBaseEnabled: flag,
  libraryShareWarningEnabled: flag,
  oskaCodeLocalEnabled: flag,
  oskaCodeWebEnabled: flag,
  oskaWorkLocalFolderEnabled: flag,
  oskaWorkPluginsEnabled: flag,
  registrySkillsEnabled: flag,
  /** Whether the assistant may reach this computer: see `readComputerAccessPolicy`. Older services lack it. */
  oskaWorkComputerAccessPolicy: setting(z.unknown()).optional(),
  /** Each search of the web is asked for; nobody can allow them for good. Older services lack it. */
  webSearchConfirmationEnforced: flag.optional(),
  workflowsEnabled: flag,
  /** What the organization calls the app: one name, or one for each language. */
  appName: setting(z.union([z.string(), z.record(z.string(), z.string())]).nullable()),
  /** SVG pictures for light and dark surroundings, as base64. */
  customLogo: setting(z.object({ light: z.string(), dark: z.string() }).nullable())
})

/** What the organization and the user's plan let the user do, as the service answers it. */
export type ServiceSettings = z.infer<typeof settingsSchema>

export interface SettingsHandlers {
  readonly get: () => ServiceSettings
}

export const settingsRouter = (handlers: SettingsHandlers) =>
  router({
    get: procedure.output(settingsSchema).query(() => handlers.get())
  })
