import { useMemo } from "react"
import type {
  CodeLocalSettingsRpcs,
  QuitChoice,
  SecurityPluginState
} from "#shared/desktop/code-settings/rpc.ts"
import type { CommandResult } from "#shared/desktop/rpc/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** What the main process keeps of coding on this machine. Each call fails when it was not done. */
export function useCodeLocalSettings() {
  const runtime = useRpcRuntime<typeof CodeLocalSettingsRpcs>()
  return useMemo(
    () => ({
      readKeepAwake: (): Promise<boolean> => done(runtime.command("codeLocalSettings.keepAwake")),
      saveKeepAwake: (enabled: boolean): Promise<void> =>
        done(runtime.command("codeLocalSettings.setKeepAwake", { enabled })),
      readQuitRunningTasks: (): Promise<QuitChoice> =>
        done(runtime.command("codeLocalSettings.quitRunningTasks")),
      saveQuitRunningTasks: (choice: QuitChoice): Promise<void> =>
        done(runtime.command("codeLocalSettings.setQuitRunningTasks", { choice })),
      readOskaSecurityPlugin: (): Promise<SecurityPluginState> =>
        done(runtime.command("codeLocalSettings.oskaSecurityPlugin")),
      saveOskaSecurityPluginEnabled: (
        enabled: boolean
      ): Promise<{ readonly turnedOff: readonly string[] }> =>
        done(runtime.command("codeLocalSettings.setOskaSecurityPluginEnabled", { enabled }))
    }),
    [runtime]
  )
}

async function done<Value>(asked: Promise<CommandResult<Value, unknown>>): Promise<Value> {
  const result = await asked
  if (result.ok) return result.value
  throw result.error
}
