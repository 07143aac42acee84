import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import type { PluginIconRecord } from "../icon/PluginIconRecord.ts"
import { readPluginIcon } from "../icon/readPluginIcon.ts"
import { getPluginTitle } from "./getPluginTitle.ts"

export interface PluginDirectoryEntry {
  readonly displayName: string
  readonly icon: PluginIconRecord | null
}

/** By their names, in which steps and mentions know plugins. */
export type PluginDirectory = ReadonlyMap<string, PluginDirectoryEntry>

export const toPluginDirectory = (
  plugins: readonly Pick<LocalPlugin, "name" | "displayName" | "icon">[]
): PluginDirectory =>
  new Map(
    plugins.map((plugin) => [
      plugin.name,
      { displayName: getPluginTitle(plugin), icon: readPluginIcon(plugin.icon) }
    ])
  )

/** One that the directory does not have keeps its name. */
export const getTitles = (
  directory: PluginDirectory,
  names: readonly string[]
): readonly string[] => names.map((name) => directory.get(name)?.displayName ?? name)
