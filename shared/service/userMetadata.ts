import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/** By domain and property, what the app has noted about the user, such as when it showed something. */
const userMetadataSchema = z.record(z.string(), z.record(z.string(), z.unknown()).nullable())
export type UserMetadata = z.infer<typeof userMetadataSchema>

const shownSchema = z.object({ domain: z.string(), property: z.string() })
export type ShownMark = z.infer<typeof shownSchema>

export interface UserMetadataHandlers {
  readonly get: () => UserMetadata
  readonly markShown: (mark: ShownMark) => UserMetadata
}

export const userMetadataRouter = (handlers: UserMetadataHandlers) =>
  router({
    get: procedure.output(userMetadataSchema).query(() => handlers.get()),
    /** Notes the present time, and gives everything as it is then. */
    markShown: procedure
      .input(shownSchema)
      .output(userMetadataSchema)
      .mutation(({ input }) => handlers.markShown(input))
  })
