/*
 * Checks that waitFor passes over a value that won't do and settles on a later or an existing one.
 */
import { expect, it, vi } from "vitest"
import { SubscriptionState, type Follower } from "./SubscriptionState.ts"
import { waitFor } from "./waitFor.ts"

it("settles with the first value that will do, also with one that is there already", async () => {
  const followers: Follower<number>[] = []
  const store = new SubscriptionState<number>((follower) => {
    followers.push(follower)
    return () => {}
  })
  const onSettled = vi.fn()
  const settled = waitFor(store, (value) => value > 1).then(onSettled)
  followers[0]!.onValue(1)
  // A promise settled too early would have called onSettled by the end of this turn.
  await Promise.resolve()
  expect(onSettled).not.toHaveBeenCalled()
  followers[0]!.onValue(2)
  await settled
  await waitFor(store, (value) => value === 2)
})
