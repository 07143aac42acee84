/*
 * Ties a search subscription to the life of a component and reports once how each search ended.
 * The store made for a search is also its identity: a new search object gives a new store, which
 * React subscribes to in place of the old one. Every snapshot goes both to the caller and to the
 * tracking, which compares stores to know what it has already told.
 */
import { useCallback, useEffect, useMemo, useRef, useSyncExternalStore } from "react"
import type { ContentSearch, NameSearch } from "#shared/desktop/modules/index.ts"
import type { SubscriptionSnapshot, SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { endSubscription } from "../../../base/rpc/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { FilesRuntime } from "../FilesRuntime.ts"
import { doneProperties, type SearchOutcome } from "./doneProperties.ts"
import type { TextSearch } from "./parseFilesSearch.ts"

export type FoundFiles = NameSearch | ContentSearch

/** Searches while the view can be seen. The next record, also an equal one, ends the search and begins another. */
export function useFilesSearch(
  rpc: FilesRuntime,
  workspaceKey: string,
  search: TextSearch,
  isSeen: boolean
): SubscriptionSnapshot<FoundFiles> {
  const store = useMemo((): SubscriptionStore<FoundFiles> => {
    const { _tag: kind, text } = search
    const tag = kind === "Name" ? "SearchNames" : "SearchContent"
    return rpc.subscription(tag, { workspaceKey, text })
  }, [rpc, workspaceKey, search])
  const subscribe = useCallback(
    (listener: () => void) => {
      // An unseen view subscribes to nothing. As isSeen is a dependency, hiding the view changes
      // the callback, and React then runs the cleanup below, which ends the search.
      if (!isSeen) return () => {}
      const stop = store.subscribe(listener)
      return () => {
        stop()
        endSubscription(store)
      }
    },
    [store, isSeen]
  )
  const snapshot = useSyncExternalStore(subscribe, store.getSnapshot)
  useTrackedSearch(store, snapshot)
  return snapshot
}

/** Tells once of each search how it ended. */
function useTrackedSearch(store: object, snapshot: SubscriptionSnapshot<FoundFiles>): void {
  // The store whose end was last reported. The outcome is a new object on each render, so the
  // effect below runs again and again, and this check keeps it to one event.
  const told = useRef<object>(null)
  const outcome = outcomeOf(snapshot)
  useEffect(() => {
    if (!outcome || told.current === store) return
    told.current = store
    track(TrackingEventName.OSKA_FILES_SEARCH_DONE, doneProperties(outcome))
  }, [store, outcome])
  // Runs its cleanup when the store changes or the component goes away, and reports a search
  // without an outcome as cancelled. React runs the cleanups of a commit before its new effects,
  // so the old store is compared before the next one can be noted.
  useEffect(
    () => () => {
      if (told.current === store) return
      track(TrackingEventName.OSKA_FILES_SEARCH_DONE, doneProperties("cancelled"))
    },
    [store]
  )
}

/** Null while it goes on. */
function outcomeOf(snapshot: SubscriptionSnapshot<FoundFiles>): SearchOutcome | null {
  if (snapshot.status === "loading") return null
  if (snapshot.status === "failed") {
    // Object turns null or undefined into an empty object, so taking the code out of it cannot
    // throw.
    const { code } = Object(snapshot.error) as { readonly code?: string }
    return { status: "error", errorType: code ?? "unknown" }
  }
  const { value } = snapshot
  // Partial content results are no outcome yet. A name result has no isDone and passes on at once.
  if ("isDone" in value && !value.isDone) return null
  return {
    status: "success",
    resultCount: value.matches.length,
    isTruncated: value.truncated,
    ...("isListingTruncated" in value && { isListingTruncated: value.isListingTruncated })
  }
}
