import { useSyncExternalStore } from "react"
import type { SubscriptionSnapshot, SubscriptionStore } from "#shared/desktop/rpc/index.ts"

export type ReadySnapshot<Value> = Extract<SubscriptionSnapshot<Value>, { status: "ready" }>

/** The store's value. The view waits for the first one; a failure goes to its error boundary. */
export function useSuspenseStore<Value>(store: SubscriptionStore<Value>): ReadySnapshot<Value> {
  const snapshot = useSyncExternalStore(store.subscribe, store.getSnapshot, store.getSnapshot)
  if (snapshot.status === "failed") {
    const { error } = snapshot
    throw error instanceof Error ? error : new Error("The subscription failed", { cause: error })
  }
  // This is how a view waits.
  if (snapshot.status === "loading") throw store.ready()
  return snapshot
}
