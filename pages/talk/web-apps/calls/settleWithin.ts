class TookTooLong extends Error {}

/** As the promise settles. Rejects when that takes too long, or when the signal is aborted. */
export function settleWithin<Value>(
  promise: Promise<Value>,
  limitMs: number,
  signal?: AbortSignal
): Promise<Value> {
  const { promise: ended, reject } = Promise.withResolvers<never>()
  const timer = setTimeout(() => reject(new TookTooLong("No answer in time")), limitMs)
  const abort = (): void => reject(signal?.reason)
  signal?.addEventListener("abort", abort)
  return Promise.race([promise, ended]).finally(() => {
    clearTimeout(timer)
    signal?.removeEventListener("abort", abort)
  })
}
