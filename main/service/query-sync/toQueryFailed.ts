/*
 * Turns an error of the service into a message and a serialized shape, which is null where the
 * service gave none.
 */
import { TRPCClientError } from "@trpc/client"
import { QueryFailed } from "#shared/desktop/query-sync/rpc.ts"
import { transformer } from "#shared/service/transformer.ts"
import { ApiSessionExpired, sessionExpiredShape, type ApiError } from "../account/index.ts"

/** A failure of the service as a window can hear it. */
export function toQueryFailed(error: ApiError): QueryFailed {
  // Has a fixed shape of its own, so its cause is not looked at.
  if (error instanceof ApiSessionExpired) {
    const { message } = sessionExpiredShape
    return new QueryFailed({ message, shape: transformer.stringify(sessionExpiredShape) })
  }
  const { cause } = error
  // Only a tRPC client error can carry the service's shape; another cause, such as a plain Error,
  // leaves just its message.
  const shape: unknown = cause instanceof TRPCClientError ? cause.shape : null
  return new QueryFailed({
    message: cause instanceof Error ? cause.message : "Request failed",
    shape: shape ? transformer.stringify(shape) : null
  })
}
