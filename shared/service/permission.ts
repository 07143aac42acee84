/*
 * Answers a permission question with a bare boolean, which the handler passed in decides once the
 * request's shape has been checked.
 */
import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/**
 * A subject of another type than "user" is refused, but resource types and permissions are free
 * strings: a misspelt one still reaches the handler.
 */
const permissionRequest = z.object({
  subject: z.object({ type: z.literal("user"), id: z.string() }),
  resource: z.object({ type: z.string(), id: z.string() }),
  permission: z.string()
})

/** Asks whether somebody may do something with a thing. */
export type PermissionRequest = z.infer<typeof permissionRequest>

export interface PermissionHandlers {
  readonly check: (request: PermissionRequest) => boolean
}

export const permissionRouter = (handlers: PermissionHandlers) =>
  router({
    check: procedure
      .input(permissionRequest)
      .output(z.boolean())
      .query(({ input }) => handlers.check(input))
  })
