/*
 * Declares how a page reads and changes what a session has produced or follows: artifacts,
 * worktrees and subscriptions. Reads mostly start from one session, though artifacts can also be
 * fetched for several sessions at once. An artifact action is told apart by its `type`, so
 * `enabled` is required for "setAutoMerge" and not for "dismiss". Running an action or setting a
 * subscription answers with the changed item, whereas marking as viewed and syncing return nothing
 * to show.
 */
import { z } from "zod"
import { mutation, nothing, pagedQuery, query } from "../../route.ts"
import { CheckoutSchema } from "../projects.ts"
import { SessionArtifactJSONSchema, SubscriptionSchema } from "../sideWork.ts"

/**
 * Kept as a bare shape because pagedQuery takes its fields directly, while other routes wrap or
 * spread it.
 */
const ofSession = { sessionId: z.string() }
/**
 * Shared by the paged list and the one by sessions, so both answer with artifacts under the same
 * key.
 */
const artifacts = { artifacts: z.array(SessionArtifactJSONSchema) }

/** What came of a session: pull requests and worktrees. */
export const sessionResultRoutes = {
  listArtifacts: pagedQuery(ofSession, artifacts),
  listArtifactsBySessions: query(
    z.object({ sessionIds: z.array(z.string()) }),
    z.object(artifacts)
  ),
  listWorktrees: query(z.object(ofSession), z.object({ worktrees: z.array(CheckoutSchema) })),
  markArtifactsViewed: mutation(
    z.object({
      /** Needed for artifacts of this machine. */
      sessionId: z.string().optional(),
      artifactIds: z.array(z.string())
    }),
    nothing
  ),
  syncArtifacts: mutation(z.object(ofSession), nothing),
  runArtifactAction: mutation(
    z.object({
      ...ofSession,
      artifactId: z.string(),
      action: z.discriminatedUnion("type", [
        z.object({ type: z.literal("setAutoMerge"), enabled: z.boolean() }),
        z.object({ type: z.literal("dismiss") })
      ])
    }),
    z.object({ artifact: SessionArtifactJSONSchema })
  ),
  listSubscriptions: query(
    z.object(ofSession),
    z.object({ available: z.boolean(), subscriptions: z.array(SubscriptionSchema) })
  ),
  setSubscription: mutation(
    z.object({
      ...ofSession,
      externalKey: z.string(),
      enabled: z.boolean().optional(),
      archiveOnMerge: z.boolean().optional()
    }),
    z.object({ subscription: SubscriptionSchema })
  )
}
