/*
 * Turns the changes below a folder into a stream, with one TreeWatch for all who follow the same
 * path. The watch calls each follower, which notes the kind of change and puts a signal into its
 * own queue; takeTurns decides when that becomes a turn. The first to join opens the watch, and
 * the last to leave closes it.
 */
import { Effect, Queue, Stream } from "effect"
import { takeTurns } from "../takeTurns.ts"
import { TreeWatch, type TreeChange } from "./TreeWatch.ts"

type Follower = (change: TreeChange) => void

const watches = new Map<string, { readonly watch: TreeWatch; readonly followers: Set<Follower> }>()

/**
 * A turn now, one once all is watched, and one after each change below the folder. What git ignores is not
 * followed. All who follow a folder share its watches.
 */
export const followTree = (folder: string): Stream.Stream<TreeChange> =>
  Stream.unwrap(
    Effect.gen(function* () {
      const due = yield* Queue.sliding<void>(1)
      let latest: TreeChange = "names"
      const follower: Follower = (change) => {
        // "names" outweighs "contents" until a turn takes it: "names" and then "contents" before
        // one turn are told as "names".
        if (change === "names") latest = change
        Queue.offerUnsafe(due, undefined)
      }
      yield* Effect.acquireRelease(
        Effect.sync(() => join(folder, follower)),
        (leave) => Effect.sync(leave)
      )
      return Stream.map(takeTurns(due), () => {
        const change = latest
        latest = "contents"
        return change
      })
    })
  )

function join(folder: string, follower: Follower): () => void {
  const shared = watches.get(folder) ?? open(folder)
  shared.followers.add(follower)
  return () => {
    shared.followers.delete(follower)
    if (shared.followers.size > 0) return
    // Taken out before the closing ends, so whoever joins meanwhile opens a new watch instead of
    // getting this one.
    watches.delete(folder)
    void shared.watch.close()
  }
}

function open(folder: string) {
  const followers = new Set<Follower>()
  const watch = new TreeWatch(folder, (change) => followers.forEach((tell) => tell(change)))
  // It tells only after its first await, and by then join has added the follower.
  void watch.open()
  const shared = { watch, followers }
  watches.set(folder, shared)
  return shared
}
