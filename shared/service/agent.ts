import { z } from "zod"
import { dateTime } from "../chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

/** An assistant with instructions of its own. */
const agentSchema = z.object({
  id: z.string(),
  /** Empty until its maker has thought of one. */
  name: z.string(),
  description: z.string().nullable(),
  updatedAt: dateTime
})

const agentTemplateSchema = z.object({
  id: z.string(),
  name: z.string(),
  description: z.string()
})

const agentRequest = z.object({ id: z.string(), includeMemberAccess: z.boolean().default(false) })

export type Agent = z.infer<typeof agentSchema>

export interface AgentHandlers {
  readonly get: (id: string) => z.input<typeof agentSchema>
  readonly list: () => z.input<typeof agentSchema>[]
  readonly templates: () => z.infer<typeof agentTemplateSchema>[]
}

export const agentRouter = (handlers: AgentHandlers) =>
  router({
    get: procedure
      .input(agentRequest)
      .output(agentSchema)
      .query(({ input }) => handlers.get(input.id)),
    list: procedure.output(z.array(agentSchema)).query(() => handlers.list()),
    /** What a new agent can begin with. */
    templates: procedure.output(z.array(agentTemplateSchema)).query(() => handlers.templates())
  })
