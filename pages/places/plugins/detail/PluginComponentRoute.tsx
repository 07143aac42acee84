import type { PluginComponentKind } from "#shared/records/plugins/pluginComponentKinds.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { PluginComponentPage } from "./PluginComponentPage.tsx"

/** The page of one component of a plugin. Each kind has a route of its own. */
export function PluginComponentRoute({ kind }: { readonly kind: PluginComponentKind }) {
  const pluginId = useRequiredRouteStringParam("pluginId")
  const name = useRequiredRouteStringParam("componentName")
  return (
    <PluginComponentPage key={`${pluginId}/${kind}/${name}`} request={{ pluginId, kind, name }} />
  )
}
