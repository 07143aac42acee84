/*
 * Finds the plugins that are on in a project and keys them by name, so that the mentions in a
 * message can be matched with them.
 */
import { useMemo } from "react"
import {
  localPluginsOnInProject,
  useLocalPluginList,
  type ProjectPlugin
} from "../../../parts/plugins/index.ts"
import type { UserContentPart } from "../../session/index.ts"

const MENTIONED_PLUGINS_STALE_MS = 60_000

interface MentionedPluginsOptions {
  readonly parts: readonly UserContentPart[]
  readonly projectId: string
}

/** The plugins of a session's project, by name. Messages that mention none ask for nothing. */
export function useMentionedPlugins({
  parts,
  projectId
}: MentionedPluginsOptions): ReadonlyMap<string, ProjectPlugin> {
  const { data } = useLocalPluginList({
    isEnabled: parts.some(({ type }) => type === "plugin"),
    staleTime: MENTIONED_PLUGINS_STALE_MS
  })
  const plugins = data?.plugins
  // Without a list the map is empty, never undefined. If two plugins share a name, the later one
  // stays in the map.
  return useMemo(
    () =>
      new Map(
        localPluginsOnInProject(plugins ?? [], projectId).map((plugin) => [plugin.name, plugin])
      ),
    [plugins, projectId]
  )
}
