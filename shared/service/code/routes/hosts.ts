import { z } from "zod"
import { query } from "../../route.ts"

/** The machines that sessions run on. */
export const hostRoutes = {
  list: query(
    z.object({ projectId: z.string().optional() }),
    z.object({
      currentHostKind: z.string(),
      hosts: z.array(
        z.object({
          /** "local", "cloud-sandbox" or another. */
          kind: z.string(),
          supportsAgents: z.boolean()
        })
      )
    })
  ),
  capabilities: query(
    z.object({ projectId: z.string().optional(), sessionId: z.string().optional() }),
    z.object({
      /** "unavailable", "projectless", "folder", "worktree" where git can make copies, or another. */
      local: z.string(),
      supportsMcpServerApps: z.boolean(),
      supportsAnnotations: z.boolean()
    })
  )
}
