import { monitorEventLoopDelay } from "node:perf_hooks"

/** The longest time for which nothing else could run, in milliseconds. */
export async function longestTask(work: () => Promise<unknown>): Promise<number> {
  const delays = monitorEventLoopDelay({ resolution: 1 })
  delays.enable()
  await work()
  delays.disable()
  return delays.max / 1e6
}
