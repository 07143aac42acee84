import { useMemo } from "react"
import { toPluginDirectory, type PluginDirectory } from "./toPluginDirectory.ts"
import { useLocalPluginList } from "./useLocalPluginList.ts"
import { useLocalPluginsHost } from "./useLocalPluginsHost.ts"

/** Steps and mentions of a whole session ask for the same names. */
const DIRECTORY_STALE_MS = 60_000

/** Empty until the plugins are known. */
export function useLocalPluginDirectory({
  isEnabled
}: {
  readonly isEnabled: boolean
}): PluginDirectory {
  const host = useLocalPluginsHost({ isEnabled })
  const { data } = useLocalPluginList({
    isEnabled: host === "available",
    staleTime: DIRECTORY_STALE_MS
  })
  const plugins = data?.plugins
  return useMemo(() => toPluginDirectory(plugins ?? []), [plugins])
}
