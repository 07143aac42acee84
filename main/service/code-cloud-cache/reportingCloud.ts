import type {
  Operation,
  OperationResultEnvelope,
  OperationResultObservable,
  TRPCClientError
} from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { tap } from "@trpc/server/observable"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { CodeCloudCache } from "./CodeCloudCache.ts"

export type CloudError = TRPCClientError<AnyRouter>
export type CloudAnswer = OperationResultEnvelope<unknown, CloudError>
/** Hands an operation on to the links after this one. */
export type NextLink = (op: Operation) => OperationResultObservable<AnyRouter, unknown>
type Asked = Pick<Operation, "signal">

/** Tells the cache by each call whether the cloud can be reached. */
export const reportingCloud =
  (next: NextLink, cache: CodeCloudCache): NextLink =>
  (op) => {
    if (op.type === "subscription") return next(op)
    const report = tap<CloudAnswer, CloudError>({
      next: () => cache.reportCloud(true),
      error(error) {
        // A change may take the cloud longer than its caller waits.
        const tellsNothing = op.type === "mutation" && hasTimedOut(op, error)
        if (!tellsNothing && !isAborted(op, error)) cache.reportCloud(isFromCloud(error))
      }
    })
    return next(op).pipe(report)
  }

/** Only the cloud itself describes its errors; what stands before it does not. One that is down has decided nothing. */
export const isFromCloud = ({ shape, data }: CloudError): boolean =>
  Boolean(shape) && !(isRecord(data) && awayCodes.has(data["code"]))

const awayCodes: ReadonlySet<unknown> = new Set([
  "BAD_GATEWAY",
  "SERVICE_UNAVAILABLE",
  "GATEWAY_TIMEOUT"
])

/** Whether the caller no longer wanted the answer. */
export const isAborted = (op: Asked, error: CloudError): boolean =>
  !hasTimedOut(op, error) && (op.signal?.aborted === true || isNamed(error.cause, "AbortError"))

const hasTimedOut = ({ signal }: Asked, { cause }: CloudError): boolean =>
  isNamed(signal?.aborted ? signal.reason : cause, "TimeoutError")

const isNamed = (error: unknown, name: string): boolean =>
  error instanceof Error && error.name === name
