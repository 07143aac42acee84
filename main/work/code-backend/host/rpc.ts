/*
 * Answers the settings page's calls about local coding. The choices for keeping awake and quitting
 * go straight to CodeSettings and need no backend, while the two calls for the security plugin
 * start one first.
 */
import { Effect } from "effect"
import { CodeLocalSettingsRpcs } from "#shared/desktop/code-settings/rpc.ts"
import { Settings } from "../../../desktop/shell/index.ts"
import { CodeSettings } from "./CodeSettings.ts"
import { getCoding } from "./installedCoding.ts"
import { getOskaSecurityPluginState, setOskaSecurityPluginEnabled } from "./securityPlugin.ts"

export const codeLocalSettingsRpcs = CodeLocalSettingsRpcs.toLayer(
  Effect.map(Settings, (store) => {
    const settings = new CodeSettings(store)
    return CodeLocalSettingsRpcs.of({
      "codeLocalSettings.keepAwake": () => Effect.sync(() => settings.keepsAwake()),
      "codeLocalSettings.setKeepAwake": ({ enabled }) =>
        Effect.sync(() => settings.setKeepAwake(enabled)),
      "codeLocalSettings.quitRunningTasks": () =>
        Effect.sync(() => settings.getCodeQuitRunningTasks()),
      "codeLocalSettings.setQuitRunningTasks": ({ choice }) =>
        Effect.sync(() => settings.setQuitRunningTasks(choice)),
      // The app ships no security plugin yet.
      "codeLocalSettings.oskaSecurityPlugin": () =>
        Effect.promise(async () => getOskaSecurityPluginState(await getOrStart(), null)),
      "codeLocalSettings.setOskaSecurityPluginEnabled": ({ enabled }) =>
        Effect.promise(async () => {
          const backend = await getOrStart()
          // Reading the plugin's state copes with null, but a change needs a backend. Inside
          // Effect.promise this error becomes a defect, not a typed failure.
          if (!backend) throw new Error("Nothing codes on this machine")
          return setOskaSecurityPluginEnabled(backend, enabled)
        })
    })
  })
)

/**
 * Waits for the start, then reads the backend from the host. The result is null when coding is not
 * installed or the start gave no backend.
 */
async function getOrStart() {
  const coding = getCoding()
  await coding?.host.localCodeProvider.getOrStart()
  return coding?.host.activeRunningBackend ?? null
}
