/*
 * Works out which sessions are pinned and what is filed beneath each of them, then takes the filed
 * ones out of other lists. Pinned sessions come from their own query, while the candidates for the
 * trees come from all cached lists. Results are kept by the identity of their inputs, so both
 * inputs must stay the same array until their content changes.
 */
import { useMemo } from "react"
import { comparePinnedSessions } from "#shared/service/code/comparePinnedSessions.ts"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionList } from "../../session-records/index.ts"
import { mergeAndDedupeSessions } from "../../session-records/index.ts"
import { sessionsStartedUnderPins } from "../trees/sessionsStartedUnderPins.ts"
import { useHasCodeFeature } from "../useHasCodeFeature.ts"
import { useListedSessions } from "./useListedSessions.ts"
import { useListPinnedSessions } from "./useListSessions.ts"

/** By the id of a pinned session, what is filed under it. */
export type PinnedTrees = ReadonlyMap<string, readonly CodeSession[]>

export const NO_PINNED_TREES: PinnedTrees = new Map()

const noSessions: readonly CodeSession[] = []
const pinnedSessions = new WeakMap<SessionList, readonly CodeSession[]>()

/** What was pinned last comes first. */
export function usePinnedSessions(): readonly CodeSession[] {
  const { data: list } = useListPinnedSessions()
  return list ? selectPinnedSessions(list) : noSessions
}

/**
 * The pinned list also brings sessions that are not pinned themselves, and these are filtered out
 * here. The result is kept for each list object, so every caller gets the same array.
 */
function selectPinnedSessions(list: SessionList): readonly CodeSession[] {
  const known = pinnedSessions.get(list)
  if (known) return known
  const pinned = mergeAndDedupeSessions(list.pages.flatMap(({ items }) => items))
    .filter((session) => isPinnedSession(session) && !session.isArchived)
    .toSorted(comparePinnedSessions)
  pinnedSessions.set(list, pinned)
  return pinned
}

export function usePinnedTrees(): PinnedTrees {
  const hasTree = useHasCodeFeature("started-session-tree")
  const { isEnabled } = useListPinnedSessions()
  const pinned = usePinnedSessions()
  const sessions = useListedSessions()
  // Trees need both features, the session tree and pinning. Otherwise the shared empty map is
  // returned, which keeps its identity between renders.
  return hasTree && isEnabled ? filePinnedTrees(pinned, sessions) : NO_PINNED_TREES
}

let filed = { pinned: noSessions, sessions: noSessions, trees: NO_PINNED_TREES }

/** Each list of the page asks for the same trees, so they are made once for all. */
function filePinnedTrees(
  pinned: readonly CodeSession[],
  sessions: readonly CodeSession[]
): PinnedTrees {
  if (pinned.length === 0) return NO_PINNED_TREES
  // Only the latest result is kept. Callers with the same two arrays share it, and a new array on
  // either side makes the trees anew.
  if (filed.pinned !== pinned || filed.sessions !== sessions) {
    filed = { pinned, sessions, trees: sessionsStartedUnderPins(pinned, sessions) }
  }
  return filed.trees
}

/** What is filed under a pinned session does not stand in its project as well. */
export function useSessionsOutsidePinnedTrees(
  sessions: readonly CodeSession[],
  listHidesPinned: boolean
): readonly CodeSession[] {
  const trees = usePinnedTrees()
  return useMemo(() => {
    // With nothing to hide, the given array itself is returned. With a tree [a, b], the sessions
    // [a, c] become [c].
    if (!listHidesPinned || trees.size === 0) return sessions
    const filed = new Set([...trees.values()].flatMap((tree) => tree.map(({ id }) => id)))
    return sessions.filter(({ id }) => !filed.has(id))
  }, [sessions, listHidesPinned, trees])
}
