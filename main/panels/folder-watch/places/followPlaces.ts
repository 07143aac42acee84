import { Effect, Queue, Stream } from "effect"
import { takeTurns } from "../takeTurns.ts"
import { PlacesWatch } from "./PlacesWatch.ts"
import { findWatchTargets, type WatchedPlaces } from "./WatchTarget.ts"

/** A turn now, and one after each change at the places. They are found anew for each turn. */
export function followPlaces(findPlaces: () => Promise<WatchedPlaces>): Stream.Stream<void> {
  const findTargets = async () => findWatchTargets(await findPlaces())
  return Stream.unwrap(
    Effect.gen(function* () {
      const due = yield* Queue.sliding<void>(1)
      const watch = yield* Effect.acquireRelease(
        Effect.sync(() => new PlacesWatch(() => void Queue.offerUnsafe(due, undefined))),
        (opened) => Effect.sync(() => opened.close())
      )
      return Stream.tap(takeTurns(due), () => Effect.promise(() => watch.renew(findTargets)))
    })
  )
}
