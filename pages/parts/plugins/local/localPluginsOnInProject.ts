/*
 * Picks the plugins that are on in a project, one for each name, and reduces them to what is shown
 * of them. Plugins are filtered first and compared by name afterwards, so one that is off hides
 * nothing.
 */
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import type { PluginIconRecord } from "../icon/PluginIconRecord.ts"
import { readPluginIcon } from "../icon/readPluginIcon.ts"
import { getPluginTitle } from "./getPluginTitle.ts"
import { isLocalPluginOnInProject } from "./localPluginRules.ts"

export interface ProjectPlugin {
  readonly name: string
  readonly displayName: string
  readonly description: string
  readonly icon: PluginIconRecord | null
}

/** What sessions of a project have. Its own plugin hides one of the whole machine with the same name. */
export function localPluginsOnInProject(
  plugins: readonly LocalPlugin[],
  projectId: string
): readonly ProjectPlugin[] {
  const byName = new Map<string, LocalPlugin>()
  for (const plugin of plugins) {
    // A null `projectId` marks a plugin of the whole machine, which counts for each project.
    const isOfProject = plugin.projectId === null || plugin.projectId === projectId
    if (!isOfProject || !isLocalPluginOnInProject(plugin, projectId)) continue
    const known = byName.get(plugin.name)
    // Only a project's plugin over one of the machine replaces an entry; otherwise the first one
    // stays. The result is therefore the same whichever of the two comes first.
    if (!known || (known.projectId === null && plugin.projectId !== null)) {
      byName.set(plugin.name, plugin)
    }
  }
  return Array.from(byName.values(), (plugin) => ({
    name: plugin.name,
    displayName: getPluginTitle(plugin),
    description: plugin.description,
    icon: readPluginIcon(plugin.icon)
  }))
}
