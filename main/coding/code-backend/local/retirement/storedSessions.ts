/*
 * Archives or deletes a list of stored sessions one at a time and reports which went and which
 * stayed. A session that fails is logged and put with those that stayed, and the loop goes on with
 * the next. Deletion is wrapped so that the data kept beside a session is cleared only for those
 * that were removed.
 */
import { getLogger } from "../../../../base/telemetry/index.ts"
import { deleteLocalSessions, type Cleared } from "./deleteLocalSessions.ts"
import type { LocalSessionRetirement } from "./LocalSessionRetirement.ts"

const logger = getLogger("code-backend")

/** Puts away what rests, one after the other. Those that a session had started can go along. */
export async function archiveStoredSessions(
  retirement: Pick<LocalSessionRetirement, "archiveIfIdle">,
  sessionIds: readonly string[]
): Promise<{ readonly archived: readonly string[]; readonly refused: readonly string[] }> {
  const archived = new Set<string>()
  const refused: string[] = []
  for (const id of sessionIds) {
    // Already taken along by an earlier one, so asking again is needless.
    if (archived.has(id)) continue
    try {
      const started = await retirement.archiveIfIdle(id)
      for (const each of [id, ...started]) archived.add(each)
    } catch (error) {
      logger.info(`Session ${id} was not archived: ${String(error)}`)
      refused.push(id)
    }
  }
  // A refused session may still go along with a later one. For [B, A], where B is refused and A
  // then takes B along, archived is [A, B] and refused is empty.
  return { archived: [...archived], refused: refused.filter((id) => !archived.has(id)) }
}

/** Deletes what rests, with all that the app keeps beside it. */
export function deleteStoredSessions(
  retirement: Pick<LocalSessionRetirement, "deleteIfIdle">,
  sessionIds: readonly string[],
  cleared: Cleared
): Promise<{ readonly removed: readonly string[]; readonly kept: readonly string[] }> {
  const deleteIdle = async () => {
    const removed: string[] = []
    const kept: string[] = []
    for (const id of sessionIds) {
      // A thrown error counts as kept, so one failure doesn't lose the results for the sessions
      // before it.
      const isRemoved = await retirement.deleteIfIdle(id).catch((error: unknown) => {
        logger.info(`Session ${id} was not deleted: ${String(error)}`)
        return false
      })
      const list = isRemoved ? removed : kept
      list.push(id)
    }
    return { removed, kept }
  }
  // Modules are disposed only after removal, because which sessions can go is known only once each
  // has been tried.
  return deleteLocalSessions(sessionIds, "after_removal", deleteIdle, getRemoved, cleared)
}

const getRemoved = ({ removed }: { readonly removed: readonly string[] }) => removed
