/*
 * Gives one view of the sessions held by the pinned list and all project lists in the query cache.
 * A cache event that brings new list data leads to a fresh read, and listeners are told only if
 * the result differs from the one before. The id set and the session array are replaced
 * separately, so a view that needs only ids is not woken by a changed title. The cache is listened
 * to only while somebody has subscribed.
 */
import type { QueryCacheNotifyEvent, QueryClient } from "@tanstack/react-query"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  getAllSessionListInfiniteData,
  getPinnedSessionsCache
} from "../../session-records/index.ts"
import { compareByActivity } from "./selectListedSessions.ts"

/** What all cached lists have, taken together. */
export interface ListedSessionsStore {
  readonly readListedIds: () => ReadonlySet<string>
  /** The latest active first. The same list as long as no session has changed. */
  readonly readSessions: () => readonly CodeSession[]
  /** Tells when the set of ids is another one. */
  readonly subscribe: (listener: () => void) => () => void
  /** Tells when any listed session has changed. */
  readonly subscribeToSessions: (listener: () => void) => () => void
}

const [listPath] = codeTrpcKeys.sessions.list.pathKey()
const [pinnedPath] = codeTrpcKeys.sessions.listPinned.pathKey()
/**
 * Query keys hold the path as an array, which a Set would compare by identity. As text, ["x","y"]
 * is "x,y" wherever it was made.
 */
const listNames = new Set([listPath, pinnedPath].map(String))

export function createListedSessionsStore(queryClient: QueryClient): ListedSessionsStore {
  let ids: ReadonlySet<string> = new Set()
  let sessions: readonly CodeSession[] = []
  let isCurrent = false
  const idListeners = new Listeners()
  const sessionListeners = new Listeners()

  const read = (): void => {
    if (isCurrent) return
    isCurrent = true
    const fresh = readCachedSessions(queryClient)
    // Records are compared by identity and in order. Keeping the old array lets
    // useSyncExternalStore see an unchanged snapshot.
    const isSame =
      fresh.length === sessions.length && fresh.every((session, i) => session === sessions[i])
    if (isSame) return
    sessions = fresh
    // Ids in fresh are unique, so equal size plus membership proves equal sets. From [a, b] to [b,
    // a] the array is new but the id set stays.
    const hasSameIds = fresh.length === ids.size && fresh.every(({ id }) => ids.has(id))
    if (!hasSameIds) ids = new Set(fresh.map(({ id }) => id))
  }

  const hear = (event: QueryCacheNotifyEvent): void => {
    const { type, query } = event
    // Starting, failing or invalidated reads bring no new list data and are passed over.
    const isNews =
      type === "added" ||
      type === "removed" ||
      (type === "updated" && event.action.type === "success")
    if (!isNews || !listNames.has(String(query.queryKey[0]))) return
    isCurrent = false
    const [idsBefore, sessionsBefore] = [ids, sessions]
    read()
    if (sessions !== sessionsBefore) sessionListeners.tell()
    if (ids !== idsBefore) idListeners.tell()
  }

  let stop: (() => void) | null = null
  const readNow = (): void => {
    // Nobody has told of changes while nobody listened.
    if (!stop) isCurrent = false
    read()
  }
  const subscribeTo = (listeners: Listeners) => (listener: () => void) => {
    if (!stop) {
      // So that the first change is told against what there is now.
      readNow()
      stop = queryClient.getQueryCache().subscribe(hear)
    }
    const end = listeners.subscribe(listener)
    // Both kinds of listeners share one cache subscription, which ends with the last of them. From
    // then on each read goes to the cache again.
    return () => {
      end()
      if (idListeners.size + sessionListeners.size > 0) return
      stop?.()
      stop = null
    }
  }
  return {
    readListedIds() {
      readNow()
      return ids
    },
    readSessions() {
      readNow()
      return sessions
    },
    subscribe: subscribeTo(idListeners),
    subscribeToSessions: subscribeTo(sessionListeners)
  }
}

function readCachedSessions(queryClient: QueryClient): readonly CodeSession[] {
  const pinned = getPinnedSessionsCache(queryClient)
  const lists = [...(pinned ? [pinned] : []), ...getAllSessionListInfiniteData(queryClient)]
  const byId = new Map<string, CodeSession>()
  for (const { pages } of lists) {
    // The last copy of an id wins. Pinned lists come first, so a copy in a project list replaces
    // the pinned one.
    for (const { items } of pages) for (const session of items) byId.set(session.id, session)
  }
  return [...byId.values()].toSorted(compareByActivity)
}
