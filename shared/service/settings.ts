import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const flag = z.object({ value: z.boolean() })

/** What the organization and the user's plan let the user do. */
const settingsSchema = z.object({
  chatTabEnabled: flag,
  codeTabEnabled: flag,
  workTabEnabled: flag,
  workAccessEnabled: flag,
  oskaCodeWebEnabled: flag
})

type ServiceSettings = z.infer<typeof settingsSchema>

export interface SettingsHandlers {
  readonly get: () => ServiceSettings
}

export const settingsRouter = (handlers: SettingsHandlers) =>
  router({
    get: procedure.output(settingsSchema).query(() => handlers.get())
  })
