import { useCallback } from "react"
import type { NetworkRpcs } from "#shared/desktop/network/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"

/** Lets the main process connect anew. It never fails: the next request shows whether it helped. */
export function useReconnect(): () => Promise<void> {
  const runtime = useRpcRuntime<typeof NetworkRpcs>()
  return useCallback(async () => {
    const warn = (cause: unknown): void => logFailure("Desktop reconnect failed", { cause })
    try {
      const result = await runtime.command("network.reconnect")
      if (!result.ok) warn(result.error)
    } catch (cause) {
      warn(cause)
    }
  }, [runtime])
}
