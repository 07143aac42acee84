import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"

type Stores = WeakMap<object, SubscriptionStore<unknown>>

/** For each runtime, by tag and payload. */
const kept = new WeakMap<object, Map<string, Stores>>()
const noPayload = {}

/**
 * The store for a payload record, made once. It is kept outside of the view, since one that still
 * waits for its first value keeps nothing itself. Another record has another store, even with equal
 * content.
 */
export function keepStore<Value>(
  runtime: object,
  tag: string,
  payload: unknown,
  makeStore: () => SubscriptionStore<Value>
): SubscriptionStore<Value> {
  const storesByTag = getOrMake(kept, runtime, () => new Map<string, Stores>())
  const stores = getOrMake(storesByTag, tag, (): Stores => new WeakMap())
  const store = getOrMake(stores, payload ?? noPayload, makeStore)
  return store as SubscriptionStore<Value>
}

interface Keeper<Key, Kept> {
  get(key: Key): Kept | undefined
  set(key: Key, kept: Kept): unknown
}

function getOrMake<Key, Kept>(keeper: Keeper<Key, Kept>, key: Key, make: () => Kept): Kept {
  const kept = keeper.get(key) ?? make()
  keeper.set(key, kept)
  return kept
}
