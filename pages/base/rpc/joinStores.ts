/*
 * Makes one snapshot out of many: loading while any part is loading, otherwise ready, even if some
 * parts have failed. The last snapshots, parts and joined result are kept between reads, so that
 * unchanged stores give back the same object, without which useSyncExternalStore would render
 * again and again.
 */
import type {
  SubscriptionPart,
  SubscriptionSnapshot,
  SubscriptionStore
} from "#shared/desktop/rpc/index.ts"

/** Reads several stores as one. A part stays the same object until its store has another value. */
export function joinStores<Value>(
  stores: readonly SubscriptionStore<Value>[]
): SubscriptionStore<readonly SubscriptionPart<Value>[]> {
  let seen: readonly SubscriptionSnapshot<Value>[] | null = null
  let parts: readonly (SubscriptionPart<Value> | null)[] = []
  let joined: SubscriptionSnapshot<readonly SubscriptionPart<Value>[]>

  return {
    getSnapshot() {
      const snapshots = stores.map((store) => store.getSnapshot())
      if (seen?.every((snapshot, place) => snapshot === snapshots[place])) return joined
      seen = snapshots
      parts = snapshots.map((snapshot, place) => toPart(snapshot, parts[place]))
      // With no stores this holds at once, and the value is an empty list.
      joined = parts.every((part) => part !== null)
        ? {
            status: "ready",
            value: parts,
            stale: snapshots.some((snapshot) => snapshot.status === "ready" && snapshot.stale)
          }
        : { status: "loading" }
      return joined
    },
    subscribe(listener) {
      const stops = stores.map((store) => store.subscribe(listener))
      return () => {
        for (const stop of stops) stop()
      }
    },
    async ready() {
      await Promise.all(stores.map((store) => store.ready()))
    }
  }
}

function toPart<Value>(
  snapshot: SubscriptionSnapshot<Value>,
  known: SubscriptionPart<Value> | null = null
): SubscriptionPart<Value> | null {
  if (snapshot.status === "loading") return null
  if (snapshot.status === "failed") return snapshot
  // A snapshot that differs only in staleness keeps its part: a ready "one" that turns stale gives
  // a new joined snapshot with the same part in it.
  const isKnown = known?.status === "ready" && known.value === snapshot.value
  return isKnown ? known : { status: "ready", value: snapshot.value }
}
