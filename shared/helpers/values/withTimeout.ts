export class TimeoutError extends Error {
  override readonly name = "TimeoutError"
  readonly timeoutMs: number

  constructor(timeoutMs: number) {
    super(`There was no answer within ${timeoutMs} ms.`)
    this.timeoutMs = timeoutMs
  }
}

/** Waits no longer. What was waited for goes on: whoever can end it has to do so. */
export async function withTimeout<Result>(
  timeoutMs: number,
  pending: Promise<Result>
): Promise<Result> {
  const { promise: timeout, reject } = Promise.withResolvers<never>()
  const timer = setTimeout(() => reject(new TimeoutError(timeoutMs)), timeoutMs)
  try {
    return await Promise.race([pending, timeout])
  } finally {
    clearTimeout(timer)
  }
}
