import { useRouterState } from "@tanstack/react-router"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../../service/product-surfaces/index.ts"
import { ChatSkeleton } from "./ChatSkeleton.tsx"
import { NewChatSkeleton } from "./NewChatSkeleton.tsx"

/** Stands for a page of chat or work while it loads. */
export function ChatWorkRouteSkeleton({ productType }: { readonly productType: ProductType }) {
  const isNewChat = useAppNavigationSelector(
    ({ pathname }) => getUrlChatIdFromPathname(pathname) === null
  )
  // The first page has nothing before it that it could push away.
  const isFirstLoad = useRouterState({ select: (state) => state.resolvedLocation === undefined })
  if (isNewChat) return <NewChatSkeleton productType={productType} />
  return (
    <ChatSkeleton
      className={
        isFirstLoad ? undefined : "transition-opacity duration-300 ease-in starting:opacity-0"
      }
    />
  )
}
