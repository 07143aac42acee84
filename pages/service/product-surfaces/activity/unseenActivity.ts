import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { productSurfaces } from "../productSurfaces.ts"

export interface UnreadChats {
  /** By the chat's id. */
  readonly unreadChatIdsMap: Readonly<Record<string, boolean>>
  /** By the chat's id, as far as it is known. */
  readonly unreadChatProductTypes: Readonly<Record<string, ProductType | undefined>>
}

/** Whether an unread chat stands in the product's list, or in any. */
export function hasUnreadChatListedIn(
  { unreadChatIdsMap, unreadChatProductTypes }: UnreadChats,
  productType?: ProductType
): boolean {
  return Object.entries(unreadChatIdsMap).some(([id, isUnread]) => {
    const chatProductType = unreadChatProductTypes[id]
    return isUnread && (!productType || !chatProductType || chatProductType === productType)
  })
}

export interface SurfaceActivity {
  readonly activeSurface: ProductSurface
  readonly hasUnreadChats: boolean
  readonly hasUnseenCodeSessions: boolean
}

/** The surfaces where something new waits that the active one does not show. */
export function getSurfacesWithUnseenActivity({
  activeSurface,
  hasUnreadChats,
  hasUnseenCodeSessions
}: SurfaceActivity): readonly ProductSurface[] {
  const hasActivity: Partial<Record<ProductSurface, boolean>> = {
    work: hasUnreadChats && (activeSurface === "code" || activeSurface === "bots"),
    code: hasUnseenCodeSessions
  }
  return productSurfaces.filter((surface) => surface !== activeSurface && hasActivity[surface])
}
