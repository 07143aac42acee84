/*
 * Returns a copy of the list in which a plugin with the key of the change takes its `enabled`
 * value, while the others stay the same objects.
 */
import type {
  LocalPluginList,
  LocalPluginSwitch
} from "#shared/records/local-plugins/LocalPlugin.ts"
import { localPluginKey } from "../../../../parts/plugins/index.ts"

export function withSwitched(list: LocalPluginList, change: LocalPluginSwitch): LocalPluginList {
  const key = localPluginKey(change)
  return {
    ...list,
    plugins: list.plugins.map((plugin) =>
      localPluginKey(plugin) === key ? { ...plugin, enabled: change.enabled } : plugin
    )
  }
}
