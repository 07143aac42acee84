import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  addDefaultIntegration,
  buildConnectorStartChatRoute
} from "../../../../parts/connectors/index.ts"
import { useAccess } from "../../../../service/account/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../../service/navigation/index.ts"
import {
  getStartChatProductType,
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated,
  useLastProductSurface
} from "../../../../service/product-surfaces/index.ts"

/** Leads to a new chat that uses the connector, where the user last chatted. */
export function useStartConnectorChat({ id }: Connector): (promptExample?: string) => void {
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const lastProductSurface = useLastProductSurface()
  const flags = getUnifiedProductSurfaceFlags(
    readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  )
  return (promptExample) => {
    addDefaultIntegration(id)
    const { pathname } = getLocation()
    const productType = getStartChatProductType({ ...flags, pathname, lastProductSurface })
    push(buildConnectorStartChatRoute({ productType, integrationId: id, promptExample }))
  }
}
