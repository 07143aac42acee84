import { useCallback } from "react"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import type { CodeLocalSettingsRpcs } from "#shared/desktop/code-settings/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { settleRunningTasks } from "./settleRunningTasks.ts"

/** `forget` runs before, unless the person stays after all. */
export type SignOut = (forget?: () => void) => Promise<void>

/** Signs out, and settles when that is done, or when the person stays. */
export function useSignOut(): SignOut {
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  const coding = useRpcRuntime<typeof CodeLocalSettingsRpcs>()
  return useCallback(
    async (forget) => {
      if (!(await settleRunningTasks(coding, "account"))) return
      forget?.()
      await runtime.command("auth.send", { type: "sign_out" })
    },
    [runtime, coding]
  )
}
