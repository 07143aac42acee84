/*
 * Takes one subscription through two listeners, its end and a new start.
 */
import { expect, it, vi } from "vitest"
import { endSubscription } from "./endSubscription.ts"
import { SubscriptionState } from "./SubscriptionState.ts"

it("ends what nobody listens to at once, and begins again for the next one", () => {
  const end = vi.fn()
  const follow = vi.fn(() => end)
  const store = new SubscriptionState(follow)
  const stops = [store.subscribe(() => {}), store.subscribe(() => {})]
  stops[0]?.()
  endSubscription(store)
  expect(end).not.toHaveBeenCalled()
  stops[1]?.()
  endSubscription(store)
  expect(end).toHaveBeenCalledTimes(1)
  // The end has cleared the stored stop function, so a new listener makes the store call `follow`
  // again.
  store.subscribe(() => {})
  expect(follow).toHaveBeenCalledTimes(2)
})
