/*
 * Reads and writes the query cache entries of sessions: the lists by project, the pinned list,
 * single sessions, messages and artifacts. Each pair of reader and writer builds its key from the
 * same input, so that a write lands where the next read looks. Nearly all writes end in
 * `setEntry`, which keeps the age and the staleness of an entry. The types give the shape of the
 * pages that callers must keep when they change one.
 */
import { type InfiniteData, type QueryClient, type QueryKey } from "@tanstack/react-query"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  getSessionsListInput,
  type SessionListFilter,
  type SessionListOptions
} from "./sessionListTargets.ts"

interface SessionListPage {
  readonly items: CodeSession[]
  /**
   * Null when no further page follows.
   */
  readonly nextCursor: string | null
}
/** The latest active first. */
export type SessionList = InfiniteData<SessionListPage, string | null>

interface MessageHistoryPage {
  /** The newest first. */
  readonly messages: CodeSessionMessage[]
  /**
   * Leads to older messages. Null at the start of the conversation, and also once the message that
   * it names has been cut out.
   */
  readonly nextCursor: string | null
}
/** The newest page first. */
export type MessageHistory = InfiniteData<MessageHistoryPage, string | null>

interface ArtifactsPage {
  readonly artifacts: SessionArtifact[]
  readonly nextCursor: string | null
}

/** A value, or what becomes of the cached one. Without it the entry goes. */
export type EntryUpdater<Data> = Data | EntryChange<Data> | undefined
/**
 * Giving undefined here leaves the entry as it is. Only undefined in place of the function removes
 * it.
 */
type EntryChange<Data> = (known: Data | undefined) => Data | undefined

/** What holds the cache, such as the context of a route. */
export type QueryClientOwner = QueryClient | { readonly queryClient: QueryClient }

/**
 * A client has no `queryClient` property of its own, so its presence tells an owner from a client.
 */
export const getQueryClient = (clientOrUtils: QueryClientOwner): QueryClient =>
  "queryClient" in clientOrUtils ? clientOrUtils.queryClient : clientOrUtils

/** All pinned sessions are one list. */
export const PINNED_SESSIONS_INPUT = {}

export function setSessionListInfiniteData(
  queryClient: QueryClient,
  input: ReturnType<typeof getSessionsListInput>,
  updater: EntryUpdater<SessionList>,
  keys = codeTrpcKeys
): void {
  setEntry(queryClient, keys.sessions.list.infiniteQueryKey(input), updater)
}

/**
 * Removal goes by the start of the key here, not by the exact key as in `setEntry`, so entries
 * whose keys extend this one go too.
 */
export function setPinnedSessionsInfiniteData(
  queryClient: QueryClient,
  updater: EntryUpdater<SessionList>,
  keys = codeTrpcKeys
): void {
  const queryKey = keys.sessions.listPinned.infiniteQueryKey(PINNED_SESSIONS_INPUT)
  if (updater === undefined) queryClient.removeQueries({ queryKey })
  else setEntry(queryClient, queryKey, updater)
}

export const getPinnedSessionsCache = (queryClient: QueryClient): SessionList | undefined =>
  queryClient.getQueryData(codeTrpcKeys.sessions.listPinned.infiniteQueryKey(PINNED_SESSIONS_INPUT))

/**
 * Filter and options are part of the key: the same project read with other options is another
 * entry, and undefined if that one was never loaded.
 */
export const getSessionsListCache = (
  queryClient: QueryClient,
  projectId: string,
  filter: SessionListFilter,
  options?: SessionListOptions
): SessionList | undefined =>
  queryClient.getQueryData(
    codeTrpcKeys.sessions.list.infiniteQueryKey(getSessionsListInput(projectId, filter, options))
  )

export const setSessionsListCache = (
  queryClient: QueryClient,
  projectId: string,
  filter: SessionListFilter,
  updaterOrValue: EntryUpdater<SessionList>,
  options?: SessionListOptions
): void =>
  setSessionListInfiniteData(
    queryClient,
    getSessionsListInput(projectId, filter, options),
    updaterOrValue
  )

/** Of one project, or of all. */
export const getAllSessionListInfiniteData = (
  queryClient: QueryClient,
  filter: { readonly projectId?: string | undefined } = {}
): readonly SessionList[] =>
  queryClient
    .getQueriesData<SessionList>(
      codeTrpcKeys.sessions.list.infiniteQueryFilter(
        filter.projectId === undefined ? {} : { projectId: filter.projectId }
      )
    )
    .flatMap(([, list]) => list ?? [])

export const getSessionByIdData = (queryClient: QueryClient, id: string): CodeSession | undefined =>
  queryClient.getQueryData(codeTrpcKeys.sessions.byId.queryKey({ id }))

/**
 * Leaving out the updater removes the entry, so a caller that wants no change has to pass a
 * function that returns what it got.
 */
export const setSessionByIdData = (
  queryClient: QueryClient,
  { id }: { readonly id: string },
  updater?: EntryUpdater<CodeSession>
): void => setEntry(queryClient, codeTrpcKeys.sessions.byId.queryKey({ id }), updater)

export const setSessionMessagesInfiniteData = (
  queryClient: QueryClient,
  { sessionId }: { readonly sessionId: string },
  updater?: EntryUpdater<MessageHistory>
): void =>
  setEntry(queryClient, codeTrpcKeys.sessions.messages.infiniteQueryKey({ sessionId }), updater)

export const setSessionArtifactsData = (
  queryClient: QueryClient,
  { sessionId }: { readonly sessionId: string },
  updater?: EntryUpdater<ArtifactsPage>
): void =>
  setEntry(queryClient, codeTrpcKeys.sessions.listArtifacts.queryKey({ sessionId }), updater)

/**
 * Who changes an entry knows nothing of the rest of it, so that it counts as no fresher than before. An
 * updater that gives back what it got changes nothing.
 */
export function setEntry<Data>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  updater: EntryUpdater<Data>
): void {
  // Exact, since keys match by their beginning otherwise and a short key would take others with
  // it.
  if (updater === undefined) {
    queryClient.removeQueries({ queryKey, exact: true })
    return
  }
  // The state rather than the data alone, because the time and the invalidation mark are needed
  // below.
  const known = queryClient.getQueryState<Data>(queryKey)
  const next = typeof updater === "function" ? (updater as EntryChange<Data>)(known?.data) : updater
  // An updater that finds nothing cached can return undefined, and no entry is made. The same
  // object back means no write, so nobody who watches the entry is told.
  if (next === undefined || next === known?.data) return
  const isKnown = known?.data !== undefined
  // Without `updatedAt` the write would count as a fetch made now, and an entry loaded ten minutes
  // ago would pass for fresh. A new entry has no earlier time and gets the present one.
  queryClient.setQueryData<Data>(queryKey, next, isKnown ? { updatedAt: known.dataUpdatedAt } : {})
  // Writing data clears the invalidation mark. `known` was read before the write and still has it,
  // so it is set again, with no fetch started by that.
  if (known?.isInvalidated) {
    void queryClient.invalidateQueries({ queryKey, exact: true, refetchType: "none" })
  }
}
