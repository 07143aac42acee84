import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"

/** Hears each event from now on. Gives the function that stops it. */
export function onEvents<Event>(
  store: SubscriptionStore<Event>,
  listener: (event: Event) => void
): () => void {
  let last = store.getSnapshot()
  return store.subscribe(() => {
    const snapshot = store.getSnapshot()
    if (snapshot === last) return
    last = snapshot
    if (snapshot.status === "ready" && !snapshot.stale) listener(snapshot.value)
  })
}

/** Hears the current value and each later one; a stale one is left out, since a fresh one follows. */
export function onValues<Value>(
  store: SubscriptionStore<Value>,
  listener: (value: Value) => void
): () => void {
  const stop = onEvents(store, listener)
  const snapshot = store.getSnapshot()
  if (snapshot.status === "ready" && !snapshot.stale) listener(snapshot.value)
  return stop
}
