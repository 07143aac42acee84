import { ListedSessionsResponseSchema } from "#shared/desktop/agent-runtime/catalogue.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { codeSessionIdOf, type AppServerConnectionPool } from "../../agent-runtime/index.ts"
import type { LocalBackend } from "./LocalBackend.ts"

const RESUME_LISTED_BATCH = 8
/** A turn may be what ends the runtime. After so many ends within the time it waits for its user. */
const MAX_EXITS = 3
const EXITS_WINDOW_MS = 10 * 60_000

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogueConnection" | "isClosed" | "leases"
> & { readonly retirement: Pick<LocalBackend["retirement"], "releaseWhenIdle"> }

/** Goes on with the turns that the app's last end cut off, a few at a time. */
export async function resumeOwedReplies(backend: Backend): Promise<void> {
  const ids = await listOwedReplies(backend)
  for (let start = 0; start < ids.length; start += RESUME_LISTED_BATCH) {
    if (backend.isClosed()) return
    const batch = ids.slice(start, start + RESUME_LISTED_BATCH)
    await Promise.all(batch.map((id) => resume(backend, id)))
  }
}

/** Goes on as well when the runtime has ended by itself, also with what nobody looks at. */
export function resumeAfterExits(
  backend: Backend & { readonly connectionPool: Pick<AppServerConnectionPool, "onProcessExit"> }
): void {
  let exits: readonly number[] = []
  backend.connectionPool.onProcessExit(() => {
    const now = Date.now()
    exits = [...exits.filter((at) => now - at < EXITS_WINDOW_MS), now]
    if (!backend.isClosed() && exits.length <= MAX_EXITS) void resumeOwedReplies(backend)
  })
}

async function listOwedReplies({
  catalogueConnection,
  leases
}: Backend): Promise<readonly string[]> {
  const ids = new Set<string>()
  const read = new Set<string | undefined>()
  try {
    await leases.ready
    const connection = await catalogueConnection()
    let cursor: string | undefined
    do {
      read.add(cursor)
      const page = await connection.requestParsed(
        "session/list",
        {
          owesReply: true,
          includeArchived: true,
          limit: RESUME_LISTED_BATCH,
          ...(cursor !== undefined && { cursor })
        },
        ListedSessionsResponseSchema
      )
      for (const session of page.items) ids.add(codeSessionIdOf(session))
      cursor = page.nextCursor ?? undefined
      // Pages that name each other as the next one would never end.
    } while (cursor !== undefined && !read.has(cursor))
    return [...ids]
  } catch (error) {
    logger.warn(`Failed to list sessions owing a reply: ${String(error)}`)
    return []
  }
}

async function resume({ attachedSessions, retirement }: Backend, id: string): Promise<void> {
  try {
    const { state } = await attachedSessions.require(id, "owedReply")
    if (state.session.archivedAt != null) await retirement.releaseWhenIdle(id)
  } catch (error) {
    logger.warn(`Failed to resume session ${id}: ${String(error)}`)
  }
}
