import type { CodeLocalSettingsRpcs } from "#shared/desktop/code-settings/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOf } from "./valueOf.ts"

/** Agents on this machine open the website beside the user without a question from now on. */
export const trustBrowserDomainApi = (ipc: RpcRuntime<typeof CodeLocalSettingsRpcs>) => ({
  trustBrowserDomain: (origin: string) =>
    valueOf(ipc.command("codeLocalSettings.allowBrowserDomain", { origin }))
})
