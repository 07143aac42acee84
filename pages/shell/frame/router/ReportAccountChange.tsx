/*
 * Sends the account's three ids over the RPC runtime after mounting and again when one of them
 * changes.
 */
import { useEffect } from "react"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** Tells the main process whose data the page shows. */
export function ReportAccountChange({ organizationId, userId, workspaceId }: AccountIdentity) {
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  useEffect(() => {
    // Built from the single ids, as a props object among the dependencies would send the command
    // on every render.
    const identity = { organizationId, userId, workspaceId }
    runtime.command("auth.accountChanged", { identity }).catch(() => {})
  }, [runtime, organizationId, userId, workspaceId])
  return null
}
