/*
 * Turns the code-settings RPC commands into functions that return promises: each sends its command
 * through the runtime and passes the pending result to valueOrThrow, so callers handle a value or
 * a rejection and no result object. Every setting has a read and a save, and neither keeps any
 * state here.
 */
import { useMemo } from "react"
import type {
  CodeLocalSettingsRpcs,
  QuitChoice,
  SecurityPluginState
} from "#shared/desktop/code-settings/rpc.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** What the main process keeps of coding on this machine. Each call fails when it was not done. */
export function useCodeLocalSettings() {
  const runtime = useRpcRuntime<typeof CodeLocalSettingsRpcs>()
  // The functions keep their identity while the runtime stays the same, so they can stand in
  // effect dependencies. useQuitChoice relies on this: its effect reads again whenever
  // readQuitRunningTasks is a new function.
  return useMemo(
    () => ({
      readKeepAwake: (): Promise<boolean> =>
        valueOrThrow(runtime.command("codeLocalSettings.keepAwake")),
      saveKeepAwake: (enabled: boolean): Promise<void> =>
        valueOrThrow(runtime.command("codeLocalSettings.setKeepAwake", { enabled })),
      readQuitRunningTasks: (): Promise<QuitChoice> =>
        valueOrThrow(runtime.command("codeLocalSettings.quitRunningTasks")),
      saveQuitRunningTasks: (choice: QuitChoice): Promise<void> =>
        valueOrThrow(runtime.command("codeLocalSettings.setQuitRunningTasks", { choice })),
      readOskaSecurityPlugin: (): Promise<SecurityPluginState> =>
        valueOrThrow(runtime.command("codeLocalSettings.oskaSecurityPlugin")),
      saveOskaSecurityPluginEnabled: (
        enabled: boolean
      ): Promise<{ readonly turnedOff: readonly string[] }> =>
        valueOrThrow(runtime.command("codeLocalSettings.setOskaSecurityPluginEnabled", { enabled }))
    }),
    [runtime]
  )
}
