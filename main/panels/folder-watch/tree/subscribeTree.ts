import type { SubscribeCallback } from "@parcel/watcher"
import { KeyedQueue } from "../../../coding/agent-runtime/index.ts"

/** One after the other, as the library does it anyway. */
const turns = new KeyedQueue<"tree">()
/** How each ends, by who hears of the changes. */
const ends = new Map<SubscribeCallback, () => Promise<void>>()

/** Watches all folders of a tree. Fails when there are not enough watches, and then holds none. */
export const subscribeTree = (
  root: string,
  hear: SubscribeCallback,
  ignore: string[]
): Promise<void> =>
  turns.run("tree", async () => {
    const { subscribe } = await import("@parcel/watcher")
    try {
      const subscription = await subscribe(root, hear, { ignore })
      ends.set(hear, () => subscription.unsubscribe())
    } catch (error) {
      await giveBackWatches()
      throw error
    }
  })

export const unsubscribeTree = (hear: SubscribeCallback): Promise<void> =>
  turns.run("tree", async () => {
    const end = ends.get(hear)
    ends.delete(hear)
    // The system has ended the watches of a folder that is gone.
    await end?.().catch(() => {})
  })

/**
 * All programs of a user share their watches, and the library keeps those of an attempt that failed for as long
 * as it watches anything. So all trees are left for a moment, and whoever follows one is told to begin anew.
 */
async function giveBackWatches(): Promise<void> {
  const left = [...ends]
  ends.clear()
  await Promise.allSettled(left.map(([, end]) => end()))
  for (const [hear] of left) hear(new Error("The folder has to be watched anew"), [])
}
