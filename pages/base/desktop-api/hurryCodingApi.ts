import type { CodeLocalSettingsRpcs } from "#shared/desktop/code-settings/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOf } from "./valueOf.ts"

/** The agent's runtime on this machine may start at once, however lately it has failed to. */
export const hurryCodingApi = (ipc: RpcRuntime<typeof CodeLocalSettingsRpcs>) => ({
  hurryCoding: () => valueOf(ipc.command("codeLocalSettings.hurry"))
})
