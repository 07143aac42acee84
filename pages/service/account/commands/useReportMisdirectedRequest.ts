import { TRPCClientError } from "@trpc/client"
import { useEffect } from "react"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** Tells the main process, once, when the service wants requests at another address. */
export function useReportMisdirectedRequest(failures: readonly unknown[]): void {
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  const isAnyMisdirected = failures.some(isMisdirected)
  useEffect(() => {
    // Whatever comes next fails in the same way, and tells it again.
    if (isAnyMisdirected) runtime.command("auth.requestMisdirected").catch(() => {})
  }, [isAnyMisdirected, runtime])
}

function isMisdirected(failure: unknown): boolean {
  if (!(failure instanceof Error)) return false
  // Requests that are no procedures, as a chat's, carry the status themselves.
  const { httpCode } = failure as { readonly httpCode?: unknown }
  const { httpStatus = httpCode } = ((failure instanceof TRPCClientError && failure.data) ||
    {}) as {
    readonly httpStatus?: unknown
  }
  return httpStatus === 421
}
