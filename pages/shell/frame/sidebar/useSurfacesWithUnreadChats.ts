/*
 * Asks the chat store for unread chats per product, and keeps the surfaces that the flags allow.
 */
import { useMemo } from "react"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { useStore } from "../../../parts/chat-lists/index.ts"
import {
  hasUnreadChatListedIn,
  type SurfaceFlags
} from "../../../service/product-surfaces/index.ts"

/** One surface alone lists the chats of both products. */
export function useSurfacesWithUnreadChats({
  canUseChat,
  canUseWork
}: SurfaceFlags): readonly ProductSurface[] {
  const hasBoth = canUseChat && canUseWork
  // With both flags set, each call names its product. With one, both pass undefined and get the
  // same answer, and the flags below pick the surface.
  const isInChat = useStore((unread) => hasUnreadChatListedIn(unread, hasBoth ? "chat" : undefined))
  const isInWork = useStore((unread) => hasUnreadChatListedIn(unread, hasBoth ? "work" : undefined))
  return useMemo(
    () => [
      ...(canUseChat && isInChat ? (["chat"] as const) : []),
      ...(canUseWork && isInWork ? (["work"] as const) : [])
    ],
    [canUseChat, canUseWork, isInChat, isInWork]
  )
}
