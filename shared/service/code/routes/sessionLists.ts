import { z } from "zod"
import type { StatePatch } from "../../../helpers/state-patch/index.ts"
import { made, pagedQuery, query, resumable, subscription } from "../../route.ts"
import { ResolvedResourceSchema, ResourceLinkSchema } from "../content.ts"
import { CodeSessionMessageSchema, type CodeSessionState } from "../messages.ts"
import { CodeSessionSchema } from "../sessions.ts"

const ofSession = { sessionId: z.string() }

/** What lists show of sessions, and what is read of one. */
export const sessionListRoutes = {
  /** The latest active first. */
  list: pagedQuery(
    {
      projectId: z.string().optional(),
      /** "all", "ongoing" or one status. */
      filter: z.string().optional(),
      agentName: z.string().optional(),
      includeArchived: z.boolean().optional(),
      includePinned: z.boolean().optional()
    },
    { items: z.array(CodeSessionSchema) }
  ),
  /** Pinned ones, and those filed under them. */
  listPinned: pagedQuery({}, { items: z.array(CodeSessionSchema) }),
  count: query(z.object({ projectId: z.string() }), z.object({ count: z.number() })),
  byId: query(z.object({ id: z.string() }), CodeSessionSchema),
  listSubagents: query(z.object(ofSession), z.object({ subagents: z.array(CodeSessionSchema) })),
  /** The newest first. */
  messages: pagedQuery(ofSession, { messages: z.array(CodeSessionMessageSchema) }),
  resolveMessageResources: query(
    z.object({
      ...ofSession,
      resources: z.array(
        z.union([
          z.object({ id: z.string(), target: ResolvedResourceSchema.shape.kind }),
          ResourceLinkSchema
        ])
      )
    }),
    z.record(z.string(), ResolvedResourceSchema)
  ),
  /** Whether something was said before what the session still knows. */
  hasEarlierConversation: query(z.object(ofSession), z.boolean()),
  /** The disk of a machine in the cloud; null for a session on this machine. */
  readFileSystem: query(
    z.object(ofSession),
    z
      .object({
        volumes: z.array(
          z.object({
            mountpoint: z.string(),
            snapshot: z.record(z.string(), z.unknown()),
            limits: z.object({ truncated: z.boolean() })
          })
        )
      })
      .nullable()
  ),
  /** The live state. The first event brings all of it. */
  events: subscription(
    z.object({ ...ofSession, ...resumable }),
    made<readonly StatePatch<CodeSessionState>[]>()
  )
}
