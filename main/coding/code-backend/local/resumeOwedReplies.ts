import { setTimeout as pause } from "node:timers/promises"
import { ListedSessionsResponseSchema } from "#shared/desktop/agent-runtime/catalogue.ts"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { codeSessionIdOf, type AppServerConnectionPool } from "../../agent-runtime/index.ts"
import type { LocalBackend } from "./LocalBackend.ts"

const RESUME_LISTED_BATCH = 8
const RETURN_MS = 30_000

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogueConnection" | "isClosed" | "leases"
> & { readonly retirement: Pick<LocalBackend["retirement"], "releaseWhenIdle"> }

/** Goes on with the turns that were cut off, a few at a time. False when nobody could say which. */
export async function resumeOwedReplies(backend: Backend): Promise<boolean> {
  const ids = await listOwedReplies(backend)
  if (!ids) return false
  for (let start = 0; start < ids.length; start += RESUME_LISTED_BATCH) {
    if (backend.isClosed()) break
    const batch = ids.slice(start, start + RESUME_LISTED_BATCH)
    await Promise.all(batch.map((id) => resume(backend, id)))
  }
  return true
}

/** Goes on as well when the runtime has ended by itself, also with what nobody looks at. */
export function resumeAfterExits(
  backend: Backend & { readonly connectionPool: Pick<AppServerConnectionPool, "onProcessExit"> }
): void {
  const resumeAll = oneAtATime(() => resumeOnceBack(backend))
  backend.connectionPool.onProcessExit((processId) => {
    // One that never came up has cut nothing off.
    if (processId !== undefined) void resumeAll()
  })
}

/** It may be away for a while, such as when it is being replaced. */
async function resumeOnceBack(backend: Backend): Promise<void> {
  while (!backend.isClosed() && !(await resumeOwedReplies(backend))) {
    await pause(RETURN_MS, undefined, { ref: false })
  }
}

async function listOwedReplies({
  catalogueConnection,
  leases
}: Backend): Promise<readonly string[] | null> {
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
    return null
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
