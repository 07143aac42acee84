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
  /** Whose lists have an unread chat. */
  readonly surfacesWithUnreadChats: readonly ProductSurface[]
  readonly hasUnseenCodeSessions: boolean
}

/** The surfaces where something new waits that the active one does not show. */
export function getSurfacesWithUnseenActivity({
  activeSurface,
  surfacesWithUnreadChats,
  hasUnseenCodeSessions
}: SurfaceActivity): readonly ProductSurface[] {
  const showsChats = activeSurface === "chat" || activeSurface === "work"
  const surfaces = new Set([
    ...(showsChats ? [] : surfacesWithUnreadChats),
    ...(hasUnseenCodeSessions ? ["code"] : [])
  ])
  return productSurfaces.filter((surface) => surface !== activeSurface && surfaces.has(surface))
}
