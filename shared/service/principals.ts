import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const kindSchema = z.enum(["user", "group", "service_account"])

const principalSchema = z.object({ id: z.string(), kind: kindSchema, name: z.string() })

/** Somebody, or several, whom one can give something to in the open workspace. */
export type Principal = z.infer<typeof principalSchema>
export type PrincipalKind = z.infer<typeof kindSchema>

export interface PrincipalsHandlers {
  readonly get: (principal: Pick<Principal, "id" | "kind">) => Principal
  readonly search: (query: string) => readonly Principal[]
}

export const principalsRouter = (handlers: PrincipalsHandlers) =>
  router({
    get: procedure
      .input(principalSchema.pick({ id: true, kind: true }))
      .output(principalSchema)
      .query(({ input }) => handlers.get(input)),
    /** The first 20 whose name holds the text. */
    search: procedure
      .input(z.object({ query: z.string().max(200) }))
      .output(z.array(principalSchema).readonly())
      .query(({ input }) => handlers.search(input.query))
  })
