import { Effect, Stream } from "effect"

/** The same stream, and whether anybody is listening to it. */
export function withFollowers<Value>(stream: Stream.Stream<Value>): {
  readonly stream: Stream.Stream<Value>
  readonly hasFollowers: () => boolean
} {
  let followers = 0
  const count = (change: 1 | -1) =>
    Effect.sync(() => {
      followers += change
    })
  const follow = Effect.acquireRelease(count(1), () => count(-1))
  return {
    stream: Stream.unwrap(Effect.as(follow, stream)),
    hasFollowers: () => followers > 0
  }
}
