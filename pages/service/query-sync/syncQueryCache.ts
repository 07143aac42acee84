/*
 * Ties a page's query cache to the main process over the RPC runtime. Cache events pass through
 * one listener to the shared bookkeeping of queries, while invalidations travel both ways: the
 * client's own method is wrapped to send them, and a subscription brings those of others. The
 * first restore begins as soon as the sync is created, after the subscriptions stand, and later
 * restores for a route use the same writer. The flag that is set while pushed values are written
 * keeps them from being taken for the page's own changes.
 */
import {
  hashKey,
  type Query,
  type QueryCacheNotifyEvent,
  type QueryClient,
  type QueryKey
} from "@tanstack/react-query"
import type {
  Invalidation,
  PersistRequest,
  RestoredEntry,
  RestoreKey,
  SyncedKey
} from "#shared/desktop/query-sync/rpc.ts"
import { transformer } from "#shared/service/transformer.ts"
import { onEvents, onValues } from "../../base/rpc/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import type { FetchAnswers } from "./fetchAnswers.ts"
import { firstPageOf } from "./firstPageOf.ts"
import { toInvalidations } from "./invalidations.ts"
import { isTemporaryChat } from "./isTemporaryChat.ts"
import type { QuerySyncRuntime } from "./querySyncLink.ts"
import {
  askForCopies,
  restoreTimeoutMs,
  writeEntries,
  type RestoreAnswer
} from "./restoreCopies.ts"
import { SharedQueries } from "./SharedQueries.ts"
import { toQueryKey, toSyncedQuery } from "./syncedKeys.ts"

/** How a window got the copies that it begins with. */
export interface WindowRestore {
  readonly outcome: RestoreAnswer["outcome"]
  readonly startedAt: number
  readonly endedAt: number
  /**
   * What was written into the cache. Empty after a failure or a timeout, and also when the sync
   * was stopped before the answer came.
   */
  readonly entries: readonly RestoredEntry[]
}

export interface QueryCacheSync {
  /** Asks for a lasting copy of a query's data as it is now. */
  readonly persistQuery: (queryKey: QueryKey) => void
  /** Brings the lasting copies of those queries that have no data yet. */
  readonly restoreQueries: (queryKeys: readonly QueryKey[]) => Promise<void>
  /** Settles when the window has its first copies, or begins without. */
  readonly restored: Promise<WindowRestore>
  readonly stop: () => void
}

/**
 * Keeps the synced queries of a page's cache equal to the main process's copies. A query follows its copy
 * while the page shows it; what the page changes itself goes the other way.
 */
export function syncQueryCache(
  queryClient: QueryClient,
  runtime: QuerySyncRuntime,
  answers: FetchAnswers,
  { restore }: { readonly restore: readonly RestoreKey[] }
): QueryCacheSync {
  const queryCache = queryClient.getQueryCache()
  /** Tells nobody else. */
  const invalidateHere = queryClient.invalidateQueries.bind(queryClient)
  const queries = new SharedQueries({ queryClient, runtime, answers, refresh })

  const hear = (event: QueryCacheNotifyEvent): void => {
    const { type, query } = event
    // When the last observer goes, the query is sent first and unwatched second. A query that is
    // removed from the cache is only unwatched.
    if (type === "observerRemoved" && query.observers.length === 0) queries.sendNow(query)
    if (type === "removed" || (type === "observerRemoved" && query.observers.length === 0)) {
      queries.unwatch(query)
    }
    const isNews = type === "observerAdded" || type === "updated"
    // The cache calls its listeners while the write is still running, so the flag is set for what
    // writePushed causes. Without this check a value from the main process would be heard as one
    // that the page wrote, and would go back.
    const key = isNews && !queries.times.isWritingPushed && toSyncedQuery(query.queryKey)
    if (!key) return
    if (type === "observerAdded") queries.watch(query, key)
    else if (event.action.type === "fetch") queries.hearFetch(query)
    else if (event.action.type === "success") {
      // `setQueryData` marks its success as manual, which tells a value written by the page from
      // one that a fetch brought.
      if (event.action.manual) queries.hearWritten(query, key)
      else queries.hearFetched(query, key)
    }
  }

  // Replaces the method on the client itself, so callers that know nothing of the sync are
  // covered. The sending is not awaited, and the caller gets the promise of the page's own
  // invalidation.
  queryClient.invalidateQueries = (filters, options) => {
    for (const invalidation of toInvalidations(queryClient, filters)) {
      tell(runtime.command("querySync.invalidate", invalidation))
    }
    return invalidateHere(filters, options)
  }

  /** What the page shows is told of it by its own watch. */
  const hearInvalidation = (invalidation: Invalidation): void => {
    const { path, input, type, isExact } = invalidation
    // With path, input and type known there is one query to find, so its hash is looked up instead
    // of comparing all keys. An active query is left alone here.
    if (isExact && input !== null && type) {
      const query = queryCache.get(hashKey(toQueryKey({ path: path.join("."), input, type })))
      if (query && !query.isActive()) query.invalidate()
      return
    }
    // The client matches keys by the parts that are given, so what was not sent is left out:
    // [["chat"], {}] matches ["chat", "byId"] with any input and type.
    const options = {
      ...(input !== null && { input: transformer.parse(input) }),
      ...(type && { type })
    }
    // Uses the client's own method, as the wrapped one would send the invalidation back to the
    // main process. Matching queries are only marked as stale; nothing is fetched now.
    void invalidateHere({
      queryKey: path.length > 0 ? [path, options] : [],
      // An empty path gives the key [], which matches the whole cache, so this keeps queries that
      // belong to the page alone out of it.
      predicate: ({ queryKey }) => toSyncedQuery(queryKey) !== null,
      type: "inactive",
      refetchType: "none"
    })
  }

  // Gives undefined when the query has no data or no generation is known for it; persistQuery then
  // sends the key alone. Of an infinite query only the first page is taken.
  const snapshotOf = (query: Query, { type }: SyncedKey): PersistRequest["snapshot"] => {
    const { dataGeneration: generation, basedOn } = queries.times.of(query)
    const data =
      type === "infinite" ? (firstPageOf(query.state.data) ?? undefined) : query.state.data
    if (data === undefined || generation === undefined) return undefined
    const { writer } = queries
    const snapshot = { data: transformer.stringify(data), generation, writer }
    return basedOn === undefined ? snapshot : { ...snapshot, basedOn }
  }

  // An answer to a restore may come after `stop`. From then on `write` leaves the cache as it is
  // and reports no entries.
  let isStopped = false
  const write = (entries: readonly RestoredEntry[]): readonly RestoredEntry[] =>
    isStopped ? [] : writeEntries(entries, queryClient, queries)

  // A failure or a timeout is logged and still settles with an outcome, so whoever awaits
  // `restored` can go on without copies.
  const restoreWindow = async (): Promise<WindowRestore> => {
    const startedAt = Date.now()
    const answer = await askForCopies(runtime, restore)
    const { outcome } = answer
    if (outcome === "failed") logFailure("Main did not restore", { cause: answer.cause })
    if (outcome === "timeout") {
      logFailure("Main did not restore in time: the window starts without its copies", {
        timeoutMs: restoreTimeoutMs
      })
    }
    const entries = outcome === "restored" ? write(answer.entries) : []
    // The end is taken after the entries are written, so the span covers both the asking and the
    // writing.
    return { outcome, startedAt, endedAt: Date.now(), entries }
  }

  // Building this list is what subscribes. It comes before the restore is asked for, so that
  // changes which arrive meanwhile are heard.
  const stops = [
    queryCache.subscribe(hear),
    onEvents(runtime.subscription("querySync.invalidated"), hearInvalidation),
    onValues(runtime.subscription("querySync.generation"), queries.learnGeneration),
    () => queries.unwatchAll(),
    () => {
      queryClient.invalidateQueries = invalidateHere
    }
  ]

  return {
    restored: restoreWindow(),

    async restoreQueries(queryKeys) {
      // Keys that are not synced drop out, and if none is left the main process is not asked. A
      // path goes out in segments: "chat.byId" as ["chat", "byId"].
      const keys = queryKeys.flatMap((queryKey) => {
        const key = toSyncedQuery(queryKey)
        return key ? [{ path: key.path.split("."), input: key.input }] : []
      })
      if (keys.length === 0) return
      const answer = await askForCopies(runtime, keys)
      if (answer.outcome === "restored") write(answer.entries)
      else {
        // A timeout carries no cause of its own, so the outcome stands in for it in the log.
        const cause = answer.outcome === "failed" ? answer.cause : answer.outcome
        logFailure("Main did not restore the queries of a route", { keys, cause })
      }
    },

    persistQuery(queryKey) {
      const key = toSyncedQuery(queryKey)
      if (!key) return
      const query = queryCache.find({ queryKey, exact: true })
      // Has to come before the sending below, so that nothing of a temporary chat goes out from
      // here.
      if (isTemporaryChat(key.path, query?.state.data)) return
      if (query) queries.sendNow(query)
      // A query that nobody watches takes its data along in the request. For a watched one, or one
      // that is not in the cache, the key goes alone.
      const snapshot = query && !queries.isWatched(query) ? snapshotOf(query, key) : undefined
      tell(runtime.command("querySync.persist", snapshot ? { ...key, snapshot } : key))
    },

    stop() {
      isStopped = true
      for (const stop of stops) stop()
    }
  }
}

/** As the client does it, which would look at every other query first. */
function refresh(query: Query): void {
  // Marks the query as stale in any case, but fetches only if it is shown and neither disabled nor
  // static. A fetch already under way gives way to the new one once the query has data.
  query.invalidate()
  if (!query.isActive() || query.isDisabled() || query.isStatic()) return
  // Whoever shows the query is told of the failure.
  query.fetch(undefined, { cancelRefetch: true }).catch(() => {})
}

function tell(sent: Promise<unknown>): void {
  sent.catch((cause: unknown) => logFailure("Main did not hear of a query", { cause }))
}
