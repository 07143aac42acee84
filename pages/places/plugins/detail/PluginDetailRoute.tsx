/*
 * Reads the plugin id from the route; the key remounts the page when it changes.
 */
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { PluginPage } from "./PluginPage.tsx"

/** The page of one plugin. */
export function PluginDetailRoute() {
  const pluginId = useRequiredRouteStringParam("pluginId")
  return <PluginPage key={pluginId} pluginId={pluginId} />
}
