import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../service/routes/index.ts"
import { getListedPlugin, pluginRead } from "./reads.ts"

/** Waits for the plugin, unless the page can begin with what a list says of it. */
export async function readPlugin(
  { queryClient, procedureUtils }: AppRouteContext,
  pluginId: string
): Promise<void> {
  const plugin = pluginRead(procedureUtils, pluginId)
  if (getListedPlugin(procedureUtils, pluginId)) {
    await loadRouteReads({ required: [], deferred: [queryClient.prefetchQuery(plugin)] })
    return
  }
  await loadRouteReads({ required: [queryClient.ensureQueryData(plugin)] })
  throwIfRouteReadRefused(queryClient, plugin.queryKey)
}
