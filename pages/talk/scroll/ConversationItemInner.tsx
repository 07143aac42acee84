import { memo, useMemo, type ReactNode } from "react"
import { cn } from "../../base/design-system/index.ts"

/** Items are as wide as the page: the reading column and what hangs in its margins are theirs. */
export const CHAT_SHELL_ITEM_MAX_WIDTH_CLASSNAME = "max-w-full"

export interface ConversationItemInnerProps<Item> {
  readonly item: Item
  readonly itemKey: string
  /** Of the latest exchange: what in it counts as its top, or "" for the item itself. */
  readonly activeExchangeTarget: string | undefined
  readonly renderItem: (item: Item) => ReactNode
}

function ConversationItem<Item>({
  item,
  itemKey,
  activeExchangeTarget,
  renderItem
}: ConversationItemInnerProps<Item>) {
  const drawn = useMemo(() => renderItem(item), [renderItem, item])
  return (
    <div
      data-conversation-item-key={itemKey}
      data-chat-shell-active-exchange={activeExchangeTarget}
      className={cn("mx-auto flow-root w-full", CHAT_SHELL_ITEM_MAX_WIDTH_CLASSNAME)}
    >
      {drawn}
    </div>
  )
}

export const ConversationItemInner = memo(ConversationItem) as typeof ConversationItem
