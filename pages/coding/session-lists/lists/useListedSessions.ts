/*
 * Lets views read the sessions of all cached lists through one shared store per query client. Each
 * hook picks the subscription that fits it: ids alone for a yes or no, whole sessions for lists
 * and for the descendants of one session.
 */
import { useQueryClient, type QueryClient } from "@tanstack/react-query"
import { useMemo, useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { descendantsOf, groupByStarter } from "../trees/startedSessions.ts"
import { useHasCodeFeature } from "../useHasCodeFeature.ts"
import { createListedSessionsStore, type ListedSessionsStore } from "./ListedSessionsStore.ts"

const stores = new WeakMap<QueryClient, ListedSessionsStore>()

/** One for each query cache, however many views read it. */
export function useListedSessionsStore(): ListedSessionsStore {
  // The store must be the same at each render, because useSyncExternalStore subscribes anew when
  // it gets another subscribe function.
  const queryClient = useQueryClient()
  const known = stores.get(queryClient)
  if (known) return known
  const store = createListedSessionsStore(queryClient)
  stores.set(queryClient, store)
  return store
}

/**
 * The snapshot is a boolean, so a view renders again only when its own id enters or leaves the
 * lists. Without an id the answer is false.
 */
export function useIsSessionListed(sessionId: string | undefined): boolean {
  const { subscribe, readListedIds } = useListedSessionsStore()
  return useSyncExternalStore(
    sessionId === undefined ? hearNothing : subscribe,
    () => sessionId !== undefined && readListedIds().has(sessionId)
  )
}

/** All sessions that the page has in lists, the latest active first. */
export function useListedSessions(): readonly CodeSession[] {
  const { subscribeToSessions, readSessions } = useListedSessionsStore()
  return useSyncExternalStore(subscribeToSessions, readSessions)
}

const noSessions: readonly CodeSession[] = []

/** What came of a session, as far as lists show it. */
export function useActiveChildSessions(sessionId: string): readonly CodeSession[] {
  const hasTree = useHasCodeFeature("started-session-tree")
  const sessions = useListedSessions()
  return useMemo(() => {
    const children = hasTree ? descendantsOf(sessionId, groupByStarter(sessions)) : noSessions
    // One shared empty array keeps the result identical while there are no children, even when
    // sessions change.
    return children.length > 0 ? children : noSessions
  }, [hasTree, sessionId, sessions])
}
