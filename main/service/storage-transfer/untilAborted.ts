/** Waits for something that can't be ended itself. It goes on, and nobody hears of it. */
export async function untilAborted<Result>(
  pending: Promise<Result>,
  signal: AbortSignal
): Promise<Result> {
  const { promise: aborted, reject } = Promise.withResolvers<never>()
  const stop = (): void => reject(new Error("The read stopped", { cause: signal.reason }))
  if (signal.aborted) stop()
  signal.addEventListener("abort", stop)
  try {
    return await Promise.race([aborted, pending])
  } finally {
    signal.removeEventListener("abort", stop)
  }
}
