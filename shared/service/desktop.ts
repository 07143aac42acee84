import { z } from "zod"
import { procedure, router } from "./procedures.ts"

export const desktopConfigSchema = z.object({
  /** How people sign in who have their accounts with an issuer of the server's own. */
  oidc: z
    .object({
      issuer: z.string(),
      /** Whom the tokens are meant for. */
      audience: z.string(),
      clientId: z.string()
    })
    .nullable(),
  /** Older apps are asked to update themselves. */
  minimumVersion: z.string().nullable()
})

export type ServerDesktopConfig = z.infer<typeof desktopConfigSchema>

export interface DesktopHandlers {
  readonly config: () => ServerDesktopConfig
}

export const desktopRouter = (handlers: DesktopHandlers) =>
  router({
    /** For everybody: the app asks before anyone has signed in. */
    config: procedure.output(desktopConfigSchema).query(() => handlers.config())
  })
