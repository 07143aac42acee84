import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import type { AppSettings } from "../../account/index.ts"
import { getAvailableProductType } from "../access/productTypes.ts"
import { getUnifiedProductSurfaceFlags, type SurfaceFlags } from "../access/surfaceFlags.ts"
import {
  formatProductRouteSearchParams,
  getProductChatRouteWithSearchParams,
  withQuery,
  type ProductRouteSearchParams
} from "../switching/productRouteSearchParams.ts"
import { getProductSurfaceRoute } from "../switching/surfacePaths.ts"

/** Whether the user's chats have been merged into work. Null while that cannot be told. */
export type IsChatWorkMigrated = () => Promise<boolean | null>

export interface HomeInputs {
  readonly isChatWorkMigrated: IsChatWorkMigrated
  /** Whether the service has chats at all. */
  readonly servesChat: boolean
  readonly settings: AppSettings
  readonly searchParams: ProductRouteSearchParams
}

/** The address where a user lands who asks for none, or for one that is closed. */
export async function resolveHomeHref({
  isChatWorkMigrated,
  servesChat,
  settings,
  searchParams
}: HomeInputs): Promise<string> {
  const { canUseChat, canUseCode, canUseWork } = await getProductFlags(isChatWorkMigrated, settings)
  if (!canUseWork && (!servesChat || (!canUseChat && canUseCode))) {
    return withQuery(getProductSurfaceRoute("code"), formatProductRouteSearchParams(searchParams))
  }
  const productType = getAvailableProductType({
    availability: { chat: canUseChat, work: canUseWork },
    preferredProductType: PRODUCT_TYPES.WORK
  })
  return getProductChatRouteWithSearchParams({ productType, searchParams })
}

/** What may be home: never the bots. */
export async function getProductFlags(
  isChatWorkMigrated: IsChatWorkMigrated,
  settings: AppSettings
): Promise<SurfaceFlags> {
  return getUnifiedProductSurfaceFlags({
    chatTabEnabled: settings.chatTabEnabled.value,
    codeTabEnabled: settings.codeTabEnabled.value,
    workTabEnabled: settings.workTabEnabled.value,
    workAccessEnabled: settings.workAccessEnabled.value,
    botsEnabled: false,
    chatWorkUnificationMigrated: await isChatWorkMigrated()
  })
}
