import type { ProductType } from "#shared/records/chat/index.ts"
import { getProductChatRouteWithSearchParams } from "../../../service/navigation/index.ts"

interface ChatStart {
  readonly productType: ProductType
  readonly integrationId: string
  /** Is then in the composer. */
  readonly promptExample?: string | undefined
}

/** Where a new chat begins that uses a connector. */
export const buildConnectorStartChatRoute = ({
  productType,
  integrationId,
  promptExample
}: ChatStart): string =>
  getProductChatRouteWithSearchParams(productType, {
    ...(promptExample && { draft: promptExample }),
    integrations: integrationId
  })
