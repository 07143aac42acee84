import type { Operation } from "@trpc/client"
import { Effect, Predicate } from "effect"
import { toApiError } from "../account/index.ts"
import { logRefreshFailure } from "../query-sync/index.ts"

export interface ReadSession {
  readonly id: string
  /** How the pages of its messages were last read, from the newest page on. */
  readonly messagePages: readonly Operation[]
}

type Ask = (op: Operation) => Promise<unknown>

/**
 * Reads a session anew, and its messages unless they still grow. The cloud knows its caller by the context
 * of the operation with which the session is followed.
 */
export const refreshSession = (
  { id, messagePages }: ReadSession,
  { context, id: callId }: Operation,
  ask: Ask
): Effect.Effect<void> =>
  Effect.tryPromise({
    async try(signal) {
      const input = { id }
      const session = await ask({ id: callId, type: "query", path, input, context, signal })
      if (isAtRest(session)) await readPages(messagePages, (page) => ask({ ...page, signal }))
    },
    catch: toApiError
  }).pipe(
    Effect.tapCause((cause) => logRefreshFailure({ path }, cause)),
    Effect.ignore
  )

const path = "sessions.byId"

const isAtRest = (session: unknown): boolean =>
  Predicate.hasProperty(session, "status") &&
  session.status !== "active" &&
  session.status !== "created"

/** New messages move the ends of all pages, so that each page names the next one anew. */
async function readPages(pages: readonly Operation[], ask: Ask): Promise<void> {
  let cursor: unknown = null
  for (const page of pages) {
    const input = cursor ? { ...(page.input as object), cursor } : page.input
    const answer = await ask({ ...page, input })
    cursor = Predicate.hasProperty(answer, "nextCursor") && answer.nextCursor
    if (!cursor) return
  }
}
