import type {
  CommandResult,
  RuntimeOf,
  SubscriptionPart,
  Subscriptions
} from "#shared/desktop/rpc/index.ts"
import { keepStore } from "./keepStore.ts"
import { useSuspenseStore } from "./useSuspenseStore.ts"

type Result<Value> = CommandResult<Value, unknown>

/** A part that did not change keeps its result, and so spares the views that show it. */
const results = new WeakMap<SubscriptionPart<unknown>, Result<unknown>>()

/** The latest values of several subscriptions of one kind, one for each payload. */
export function useSuspenseSubscriptions<
  Known extends Subscriptions,
  Tag extends keyof Known & string
>(
  runtime: RuntimeOf<{}, Known>,
  tag: Tag,
  payloads: readonly Known[Tag]["payload"][0][]
): readonly Result<Known[Tag]["value"]>[] {
  const store = keepStore(runtime, tag, payloads, () => runtime.subscriptions(tag, payloads))
  return useSuspenseStore(store).value.map(toResult)
}

function toResult<Value>(part: SubscriptionPart<Value>): Result<Value> {
  const result =
    results.get(part) ??
    (part.status === "ready" ? { ok: true, value: part.value } : { ok: false, error: part.error })
  results.set(part, result)
  return result as Result<Value>
}
