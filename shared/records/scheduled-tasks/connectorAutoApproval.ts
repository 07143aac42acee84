import { z } from "zod"

/** Which connectors a task may use while nobody is there to be asked. */
export const connectorAutoApprovalSchema = z.discriminatedUnion("mode", [
  z.object({ mode: z.literal("all") }),
  z.object({ mode: z.literal("selected"), connectorIds: z.array(z.string()).max(500) })
])

export type ConnectorAutoApproval = z.infer<typeof connectorAutoApprovalSchema>
