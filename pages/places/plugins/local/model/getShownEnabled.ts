import type { LocalPlugin, LocalPluginSwitch } from "#shared/records/local-plugins/LocalPlugin.ts"
import { localPluginKey } from "../../../../parts/plugins/index.ts"

/** A switch stands where it was last put, also while that is on its way. */
export function getShownEnabled(
  plugin: LocalPlugin,
  togglesInFlight: readonly LocalPluginSwitch[]
): boolean {
  const key = localPluginKey(plugin)
  const last = togglesInFlight.findLast((toggle) => localPluginKey(toggle) === key)
  return last?.enabled ?? plugin.enabled
}
