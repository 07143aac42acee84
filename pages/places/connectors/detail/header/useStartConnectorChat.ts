import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  addDefaultIntegration,
  buildConnectorStartChatRoute
} from "../../../../parts/connectors/index.ts"
import { useAppNavigationActions } from "../../../../service/navigation/index.ts"
import { useStartChatProductType } from "../../../../service/product-surfaces/index.ts"

/** Leads to a new chat that uses the connector, where the user last chatted. */
export function useStartConnectorChat({ id }: Connector): (promptExample?: string) => void {
  const { push } = useAppNavigationActions()
  const productType = useStartChatProductType() ?? PRODUCT_TYPES.CHAT
  return (promptExample) => {
    addDefaultIntegration(id)
    push(buildConnectorStartChatRoute({ productType, integrationId: id, promptExample }))
  }
}
