import { setTimeout } from "node:timers/promises"

/** Tries again until it works. Fails as the last try did. */
export async function until<Value>(
  attempt: () => Promise<Value>,
  limitMs = 20_000
): Promise<Value> {
  const start = performance.now()
  for (;;) {
    try {
      return await attempt()
    } catch (error) {
      if (performance.now() - start > limitMs) throw error
      await setTimeout(20)
    }
  }
}
