import type { CodeLocalSettingsRpcs } from "#shared/desktop/code-settings/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import { logFailure } from "../telemetry/index.ts"

/** Agents on this machine use the user's connectors, too. They read all of them for each report. */
export function connectorsChangedApi(ipc: RpcRuntime<typeof CodeLocalSettingsRpcs>) {
  const report = oneAtATime(() => ipc.command("codeLocalSettings.connectorsChanged"))
  return {
    reportConnectorsChanged: (): void => {
      report().catch((cause: unknown) => {
        logFailure("The agent's runtime did not hear of changed connectors", { cause })
      })
    }
  }
}
