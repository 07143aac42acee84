/*
 * Returns a function that adds the connector to the default integrations and opens a new chat with
 * it. The access flags and the last surface are read while rendering; together with the address
 * they decide the product type, from which the route is built.
 */
import type { Connector } from "#shared/connectors/Connector.ts"
import { useAccess } from "../../../account/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../navigation/index.ts"
import {
  getStartChatProductType,
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated,
  useLastProductSurface
} from "../../../product-surfaces/index.ts"
import { addDefaultIntegration } from "../../data/defaultIntegrations.ts"
import { buildConnectorStartChatRoute } from "../../flows/buildConnectorStartChatRoute.ts"

/** Leads to a new chat that uses the connector, where the user last chatted. */
export function useStartConnectorChat({ id }: Connector): (promptExample?: string) => void {
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const lastProductSurface = useLastProductSurface()
  // Both arguments are hooks, so this belongs in the render and cannot move into the returned
  // function.
  const flags = getUnifiedProductSurfaceFlags(
    readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  )
  return (promptExample) => {
    addDefaultIntegration(id)
    // Read at the call, so that it is the address the user is on then, not the one of the last
    // render.
    const { pathname } = getLocation()
    const productType = getStartChatProductType({ ...flags, pathname, lastProductSurface })
    push(buildConnectorStartChatRoute({ productType, integrationId: id, promptExample }))
  }
}
