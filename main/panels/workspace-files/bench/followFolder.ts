import { Effect, Stream } from "effect"
import { followTree } from "../../folder-watch/index.ts"
import { longestTask } from "./longestTask.ts"

// A program of its own: following starts git, which holds a process up for longer the larger it is, and the
// one that measures is many times as large as the app's.
const [folder = ""] = process.argv.slice(2)

/** The second turn comes once all is watched. */
const follow = (root: string) =>
  Effect.runPromise(Stream.runDrain(Stream.take(followTree(root), 2)))

// The first folder of all brings the scripts.
await follow(import.meta.dirname)
console.log(await longestTask(() => follow(folder)))
process.exit()
