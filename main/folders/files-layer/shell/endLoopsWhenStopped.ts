import type { Bash } from "just-bash"
import { readRunningCommand } from "./runningCommand.ts"

/** Of programs for `awk`, `sed` and `jq`, and of lists such as the lines that `grep` goes through. */
const LOOP_LIMITS = [
  "maxAwkIterations",
  "maxSedIterations",
  "maxJqIterations",
  "maxArrayElements"
] as const

/**
 * One command can hold the process for minutes. In each round of its loops the emulator looks how many there
 * may be, and never at our signal. So these limits look at it: once the run is stopped, one round more is too
 * many. Only `file` wants a plain number, and has no loop that takes long.
 */
export function endLoopsWhenStopped(bash: Bash, signal: AbortSignal): void {
  // The emulator takes only numbers from outside, but compares with whatever stands there.
  const { limits } = bash as unknown as {
    readonly limits: Record<(typeof LOOP_LIMITS)[number], unknown>
  }
  for (const name of LOOP_LIMITS) {
    const limit = Number(limits[name])
    const watching = {
      valueOf: () => (signal.aborted ? -1 : limit),
      toString: () => String(limit)
    }
    Object.defineProperty(limits, name, {
      get: () => (readRunningCommand()?.name === "file" ? limit : watching)
    })
  }
}
