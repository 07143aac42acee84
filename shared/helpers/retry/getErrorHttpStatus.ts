import { TRPCClientError } from "@trpc/client"
import { isContainer } from "../state-patch/pointer.ts"
import { readCallError } from "./readCallError.ts"

/** Some chains of causes lead back to their own start. */
const maxCauses = 5

/** The HTTP status with which a call to the service failed. Null for any other error. */
export function getErrorHttpStatus(error: unknown): number | null {
  const { data, response, shape } = readCallError(error)
  if (typeof data["httpStatus"] === "number") return data["httpStatus"]
  if (typeof response["status"] === "number") return response["status"]
  if (typeof shape["code"] === "number") return statusOfRpcCode(shape["code"])
  return error instanceof TRPCClientError ? statusOfCause(error.cause, maxCauses) : null
}

/** JSON-RPC's own codes, and below -32000 the ones that stand for the statuses from 400 on. */
function statusOfRpcCode(code: number): number | null {
  if (code === -32_700 || code === -32_600) return 400
  if (code < -32_000 && code > -32_100) return 400 - 32_000 - code
  return code === -32_603 ? 500 : null
}

function statusOfCause(cause: unknown, causesLeft: number): number | null {
  if (!isContainer(cause) || causesLeft === 0) return null
  const { status, statusCode, cause: next } = cause as Readonly<Record<string, unknown>>
  if (typeof status === "number") return status
  return typeof statusCode === "number" ? statusCode : statusOfCause(next, causesLeft - 1)
}
