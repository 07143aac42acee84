import type { LocalPluginAddress } from "#shared/records/local-plugins/LocalPlugin.ts"
import { localPluginKey } from "../../../../parts/plugins/index.ts"
import {
  useAppNavigationSelector,
  useRequiredRouteStringParam
} from "../../../../service/navigation/index.ts"
import { CHECKOUT_PARAM } from "../model/localPluginHref.ts"
import { LocalPluginPage } from "./LocalPluginPage.tsx"

/** For the address of a plugin of the whole machine. */
export function LocalPluginRoute() {
  const name = useRequiredRouteStringParam("pluginName")
  return <PageOf address={{ name, projectId: null, directoryPath: null }} />
}

/** For the address of a project's plugin. */
export function LocalProjectPluginRoute() {
  const name = useRequiredRouteStringParam("pluginName")
  const projectId = useRequiredRouteStringParam("projectId")
  const directoryPath = useAppNavigationSelector(({ queryString }) =>
    new URLSearchParams(queryString).get(CHECKOUT_PARAM)
  )
  return <PageOf address={{ name, projectId, directoryPath }} />
}

/** Another plugin is another page. */
const PageOf = ({ address }: { readonly address: LocalPluginAddress }) => (
  <LocalPluginPage key={localPluginKey(address)} address={address} />
)
