/** How long the process may be deaf: long enough to sort a large file. */
const MAX_HOLD_MS = 8000
const TURN_MS = 50

/**
 * Runs a command line with a signal that also ends it when it holds the process without a pause. A cancel,
 * or the question whether the process is alive, would not get through. Loops that use files do pause, and
 * may go on.
 */
export async function stopStuckRun<Result>(
  signal: AbortSignal,
  run: (signal: AbortSignal) => Promise<Result>
): Promise<{ readonly result: Result; readonly isStuck: boolean }> {
  // The emulator forbids `performance` to what it calls.
  const { now } = Date
  let turnedAt = now()
  const timer = setInterval(() => (turnedAt = now()), TURN_MS)
  const stuck = new AbortController()
  const both = AbortSignal.any([signal, stuck.signal])
  let isAborted = both.aborted
  both.addEventListener("abort", () => (isAborted = true))
  // The emulator looks here before every command, and our limits do within long ones. Nothing else of ours
  // runs then.
  Object.defineProperty(both, "aborted", {
    get() {
      if (!isAborted && now() - turnedAt > MAX_HOLD_MS) stuck.abort()
      return isAborted
    }
  })
  try {
    return { result: await run(both), isStuck: stuck.signal.aborted }
  } finally {
    clearInterval(timer)
  }
}
