import { useCallback } from "react"
import type { AuthCommand } from "#shared/desktop/account/index.ts"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** Asks something of the sign-in. What comes of it shows in the snapshot. */
export function useSendAuthCommand(): (command: AuthCommand) => void {
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  return useCallback(
    (command) => void runtime.command("auth.send", command).catch(() => {}),
    [runtime]
  )
}
