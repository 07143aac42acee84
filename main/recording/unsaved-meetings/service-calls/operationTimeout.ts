import { TimeoutError, withTimeout } from "#shared/helpers/values/withTimeout.ts"

/** Waits no longer than this, and then says what it was that took so long. */
export async function withOperationTimeout<Result>({
  operation,
  timeoutMs,
  timeoutMessage
}: {
  readonly operation: () => Promise<Result>
  readonly timeoutMs: number
  readonly timeoutMessage: string
}): Promise<Result> {
  try {
    return await withTimeout(timeoutMs, operation())
  } catch (error) {
    throw error instanceof TimeoutError ? new Error(timeoutMessage, { cause: error }) : error
  }
}
