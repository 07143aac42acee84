import { retryLink, TRPCClientError, type OperationContext, type TRPCLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { computeBackoffDelay, getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"

const RECORDING_RETRY_MAX_ATTEMPTS = 4

/** Of calls that a recording depends on. */
export const RECORDING_CALL_CONTEXT = { retryPolicy: "recording" } as const

/** Counts up with each sign-in and each change of the account, in this run alone. */
export type GetSessionVersion = () => string | null

export const getRecordingRetryDelayMs = (attempt: number): number =>
  computeBackoffDelay(attempt, { baseMs: 500, capMs: 5000, jitter: "equal" })

/** A service that has trouble may answer later. One that refuses won't, and another account must not ask. */
export function shouldRetryRecordingCall({
  attempts,
  context,
  error,
  currentSessionVersion
}: {
  readonly attempts: number
  readonly context: OperationContext
  readonly error: unknown
  readonly currentSessionVersion: string | null
}): boolean {
  const status = getErrorHttpStatus(error)
  return (
    context["retryPolicy"] === RECORDING_CALL_CONTEXT.retryPolicy &&
    attempts < RECORDING_RETRY_MAX_ATTEMPTS &&
    context["authSessionVersion"] === currentSessionVersion &&
    error instanceof TRPCClientError &&
    (status === null || status >= 500)
  )
}

/** Tries again, and sends nothing for an account that has gone meanwhile. */
export function createRecordingRetryLink(
  getSessionVersion: GetSessionVersion
): TRPCLink<ServiceRouter> {
  const retry = retryLink<ServiceRouter>({
    retry: ({ attempts, error, op }) =>
      shouldRetryRecordingCall({
        attempts,
        error,
        context: op.context,
        currentSessionVersion: getSessionVersion()
      }),
    retryDelayMs: getRecordingRetryDelayMs
  })
  return (runtime) => {
    const send = retry(runtime)
    return ({ op, next }) =>
      send({
        op: { ...op, context: { ...op.context, authSessionVersion: getSessionVersion() } },
        next: (attempt) =>
          attempt.context["authSessionVersion"] === getSessionVersion()
            ? next(attempt)
            : observable((observer) =>
                observer.error(
                  TRPCClientError.from(new Error("The session changed before the call went out"))
                )
              )
      })
  }
}
