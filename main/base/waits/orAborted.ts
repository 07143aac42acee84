/**
 * What the work gives, unless the signal is aborted first: then it fails with the signal's reason. The work
 * itself goes on, and nobody hears of it.
 */
export async function orAborted<Value>(work: Promise<Value>, signal: AbortSignal): Promise<Value> {
  const { promise: aborted, reject } = Promise.withResolvers<never>()
  const stop = (): void => reject(signal.reason)
  if (signal.aborted) stop()
  signal.addEventListener("abort", stop)
  try {
    return await Promise.race([aborted, work])
  } finally {
    signal.removeEventListener("abort", stop)
  }
}
