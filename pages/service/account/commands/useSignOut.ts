import { useCallback } from "react"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** Signs out, and settles when that is done. */
export function useSignOut(): () => Promise<void> {
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  return useCallback(async () => {
    await runtime.command("auth.send", { type: "sign_out" })
  }, [runtime])
}
