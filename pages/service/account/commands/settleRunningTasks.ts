import type { CodeLocalSettingsRpcs, LeftAccount } from "#shared/desktop/code-settings/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"

/** Agents on this machine end with their account. Asks what becomes of them; false when the person stays. */
export async function settleRunningTasks(
  runtime: RpcRuntime<typeof CodeLocalSettingsRpcs>,
  leaving: LeftAccount
): Promise<boolean> {
  try {
    const answer = await runtime.command("codeLocalSettings.settleRunningTasks", { leaving })
    return !answer.ok || answer.value
  } catch {
    // Who wants to leave can leave.
    return true
  }
}
