import { PRODUCT_TYPES, type ProductType } from "#shared/chat/kinds.ts"
import { SivoSidebar } from "../../design-system/index.ts"
import { NewChatItem } from "./NewChatItem.tsx"
import type { SidebarContentProps } from "./SidebarContentProps.ts"

/** What stands below the tabs while the chat surface is open. */
export function ChatSidebarContent(props: SidebarContentProps) {
  return <ProductSidebarContent productType={PRODUCT_TYPES.CHAT} {...props} />
}

export function WorkSidebarContent(props: SidebarContentProps) {
  return <ProductSidebarContent productType={PRODUCT_TYPES.WORK} {...props} />
}

interface ProductSidebarContentProps extends SidebarContentProps {
  readonly productType: ProductType
}

function ProductSidebarContent({
  productType,
  hideNewChat,
  newChatMotionLayoutId
}: ProductSidebarContentProps) {
  return (
    <SivoSidebar.Menu>
      <NewChatItem
        productType={productType}
        isHidden={hideNewChat}
        motionLayoutId={newChatMotionLayoutId}
      />
    </SivoSidebar.Menu>
  )
}
