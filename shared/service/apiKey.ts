import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const apiKeySchema = z.object({
  id: z.string(),
  /** What its owner calls it. */
  name: z.string(),
  /** Its last characters, by which its owner can tell it from others. */
  ending: z.string(),
  createdAt: z.date()
})

/** A key with which the command-line tool works in the user's name. The service tells it only once. */
export type ApiKey = z.infer<typeof apiKeySchema>

const rotatedKey = z.object({ secret: z.string() })

export interface ApiKeyHandlers {
  readonly listApiKeys: () => readonly ApiKey[]
  readonly rotate: (id: string) => z.infer<typeof rotatedKey>
  readonly delete: (id: string) => void
}

const keyId = z.object({ id: z.string() })

export const apiKeyRouter = (handlers: ApiKeyHandlers) =>
  router({
    listApiKeys: procedure
      .output(z.array(apiKeySchema).readonly())
      .query(() => handlers.listApiKeys()),
    /** Gives a new secret; the old one opens nothing any more. */
    rotate: procedure
      .input(keyId)
      .output(rotatedKey)
      .mutation(({ input }) => handlers.rotate(input.id)),
    delete: procedure.input(keyId).mutation(({ input }) => handlers.delete(input.id))
  })
