/*
 * Offers the app catalog as one query without input; the entry schema checks what the handler
 * returns and also gives the handler its type.
 */
import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/** An app that people open inside of Oska. */
const appEntrySchema = z.object({
  id: z.string(),
  title: z.string(),
  description: z.string(),
  url: z.string()
})

export type AppEntry = z.infer<typeof appEntrySchema>

export interface AppsHandlers {
  readonly catalog: () => AppEntry[]
}

export const appsRouter = (handlers: AppsHandlers) =>
  router({
    catalog: procedure.output(z.array(appEntrySchema)).query(() => handlers.catalog())
  })
