import type { RuntimeOf, Subscriptions } from "#shared/desktop/rpc/index.ts"
import { keepStore } from "./keepStore.ts"
import { useSuspenseStore, type ReadySnapshot } from "./useSuspenseStore.ts"

/** The latest value of a subscription. Callers keep the payload: another object is another store. */
export function useSuspenseSubscription<
  Known extends Subscriptions,
  Tag extends keyof Known & string
>(runtime: RuntimeOf<{}, Known>, tag: Tag, ...payload: Known[Tag]["payload"]): Known[Tag]["value"] {
  return useSuspenseSnapshot(runtime, tag, ...payload).value
}

/** The same, for who has to know whether the value still holds. */
export function useSuspenseSnapshot<Known extends Subscriptions, Tag extends keyof Known & string>(
  runtime: RuntimeOf<{}, Known>,
  tag: Tag,
  ...payload: Known[Tag]["payload"]
): ReadySnapshot<Known[Tag]["value"]> {
  const store = keepStore(runtime, tag, payload[0], () => runtime.subscription(tag, ...payload))
  return useSuspenseStore(store)
}
