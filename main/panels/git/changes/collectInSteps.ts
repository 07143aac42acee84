import { setImmediate as pause } from "node:timers/promises"

/** About a millisecond's worth: tens of thousands must not hold the process. */
const STEP = 2000

export async function collectInSteps<Item>(items: Iterable<Item>): Promise<readonly Item[]> {
  const collected: Item[] = []
  for (const item of items) {
    collected.push(item)
    if (collected.length % STEP === 0) await pause()
  }
  return collected
}
