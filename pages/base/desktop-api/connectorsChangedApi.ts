import type { CodeLocalSettingsRpcs } from "#shared/desktop/code-settings/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"

/** Agents on this machine use the user's connectors, too. */
export const connectorsChangedApi = (ipc: RpcRuntime<typeof CodeLocalSettingsRpcs>) => ({
  reportConnectorsChanged: (): void => {
    ipc.command("codeLocalSettings.connectorsChanged").catch((cause: unknown) => {
      console.warn("The agent's runtime did not hear of changed connectors", { cause })
    })
  }
})
