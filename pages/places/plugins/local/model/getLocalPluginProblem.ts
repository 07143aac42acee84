/*
 * Finds the one reason to show for a plugin that is on but not in use. The first match wins, so a
 * failed package is reported before a collision, and “left_out” remains for what neither explains.
 */
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { getPendingPackage, isLocalPluginOnInProject } from "../../../../parts/plugins/index.ts"

export type LocalPluginProblem =
  | { readonly kind: "not_installed" }
  | { readonly kind: "collision"; readonly names: readonly string[] }
  | { readonly kind: "left_out" }

/** Why sessions go without a plugin that somebody has switched on. */
export function getLocalPluginProblem(plugin: LocalPlugin): LocalPluginProblem | null {
  // A plugin that is off, or whose package is still coming, is no problem yet.
  if (!plugin.enabled || getPendingPackage(plugin)) return null
  if (plugin.package.status === "failed") return { kind: "not_installed" }
  if (plugin.collidesWith.length > 0) return { kind: "collision", names: plugin.collidesWith }
  return isLocalPluginOnInProject(plugin, plugin.projectId) ? null : { kind: "left_out" }
}
