import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionList } from "../../session-records/index.ts"
import { mergeAndDedupeSessions } from "../../session-records/index.ts"

/** The latest active first. Times are all written alike, and compare as text. */
export const compareByActivity = (
  left: Pick<CodeSession, "id" | "bumpedAt">,
  right: Pick<CodeSession, "id" | "bumpedAt">
): number => {
  if (left.bumpedAt !== right.bumpedAt) return left.bumpedAt < right.bumpedAt ? 1 : -1
  return left.id < right.id ? 1 : -1
}

const flatLists = new WeakMap<SessionList, readonly CodeSession[]>()

/**
 * All loaded pages as one list. A session that was active between two reads stands on two pages, and a
 * changed one not where it belongs now.
 */
export function selectListedSessions(list: SessionList): readonly CodeSession[] {
  const known = flatLists.get(list)
  if (known) return known
  const sessions = mergeAndDedupeSessions(list.pages.flatMap(({ items }) => items))
  const sorted = sessions.toSorted(compareByActivity)
  flatLists.set(list, sorted)
  return sorted
}
