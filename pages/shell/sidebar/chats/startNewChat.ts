import type { ProductType } from "#shared/records/chat/kinds.ts"
import { chatAppStore, reportNewChatStarted } from "../../../parts/chat-lists/index.ts"
import { getProductChatRoute } from "../../../service/navigation/index.ts"

export interface NewChatStart {
  readonly surface: ProductType
  readonly push: (href: string) => void
  /** The chat goes to the pinned ones once it is made. */
  readonly pinOnCreate?: boolean
}

export function startNewChat({ surface, push, pinOnCreate = false }: NewChatStart): void {
  chatAppStore.setPinNextNewChat(pinOnCreate)
  push(getProductChatRoute(surface))
  // Whoever is on that page already gets no new one.
  reportNewChatStarted()
}
