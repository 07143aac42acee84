import { useLayoutEffect, useMemo, useState, useSyncExternalStore, type ReactNode } from "react"
import { cn } from "../../base/design-system/index.ts"
import { handleSelectionCopy } from "../../parts/markdown/index.ts"
import { ConversationItemInner } from "./ConversationItemInner.tsx"
import {
  ConversationScroll,
  type ActiveExchange,
  type EarlierHistory,
  type ReadingLine
} from "./ConversationScroll.ts"
import { useKeepPlace, useLeftPlace } from "./readingPlaces.ts"
import type { Placement } from "./scrollDestination.ts"
import { StopFollowingContext } from "./useChatShellStopFollowing.ts"
import { useExchangeSinceOpening } from "./useExchangeSinceOpening.ts"
import { useRenderedWindow } from "./useRenderedWindow.ts"

export interface FloatingSlotProps {
  /** The latest exchange is in view. */
  readonly isAtEnd: boolean
  readonly scrollToEnd: () => void
}

export interface ChatShellConversationProps<Item> {
  /** Names the conversation for those who hear it. */
  readonly label: string
  readonly items: readonly Item[]
  readonly getItemKey: (item: Item) => string
  /** Called again only for a changed item, unless this is another function. */
  readonly renderItem: (item: Item) => ReactNode
  /** Stands at the top while its answer grows below it. */
  readonly activeExchange?: ActiveExchange | null | undefined
  /** Something is being written at the end, whoever has asked for it. */
  readonly isGenerating?: boolean | undefined
  /** Stays the same. */
  readonly readingLine?: ReadingLine
  /** Under it the reader's place is kept: whoever comes back goes on reading there. */
  readonly readingKey?: string | null | undefined
  /** Changes with whatever the reader asks: the view then goes to the latest exchange. */
  readonly requestKey?: string | number | null | undefined
  /** Is shown in place of the latest exchange, at first and whenever it changes. */
  readonly placement?: Placement | null | undefined
  readonly onPlaced?: ((placement: Placement, element: HTMLElement) => void) | undefined
  readonly earlierHistory?: EarlierHistory | undefined
  /** Stands before the first item, once that is rendered. */
  readonly contentStartSlot?: ReactNode
  readonly contentEndSlot?: ReactNode
  /** Has a line of its own below the conversation, so it never covers text. */
  readonly renderFloatingSlot?: ((props: FloatingSlotProps) => ReactNode) | undefined
  readonly loadingContent?: ReactNode
}

const noHistory: EarlierHistory = { status: "none" }

export function ChatShellConversation<Item>({
  label,
  items,
  getItemKey,
  renderItem,
  activeExchange: latestExchange = null,
  isGenerating: isWriting = false,
  readingLine = "start",
  readingKey = null,
  requestKey = null,
  placement: askedPlacement,
  onPlaced,
  earlierHistory = noHistory,
  contentStartSlot,
  contentEndSlot,
  renderFloatingSlot,
  loadingContent
}: ChatShellConversationProps<Item>) {
  const activeExchange = useExchangeSinceOpening(latestExchange, requestKey)
  const keys = useMemo(() => items.map(getItemKey), [items, getItemKey])
  const leftPlace = useLeftPlace(readingKey)
  const placement = askedPlacement ?? leftPlace
  const { from, until, commands } = useRenderedWindow(keys, {
    activeExchangeKey: activeExchange?.itemKey ?? null,
    placementStartKey: placement?.itemKey ?? null,
    placementRequest: placement?.request ?? null
  })
  const [scroll] = useState(() => new ConversationScroll(commands, readingLine))
  useKeepPlace(readingKey, scroll)
  const isAtEnd = useSyncExternalStore(scroll.subscribe, scroll.getIsAtEnd)
  const isGenerating = activeExchange?.isGenerating ?? isWriting

  useLayoutEffect(() => {
    scroll.update({
      keys,
      from,
      until,
      activeExchange,
      isGenerating,
      requestKey,
      placement,
      onPlaced,
      hasContentEnd: Boolean(contentEndSlot),
      earlierHistory
    })
  })

  return (
    <StopFollowingContext value={scroll.stopFollowing}>
      <div className="group/frame relative flex min-h-0 flex-1 flex-col">
        <div
          ref={scroll.mount}
          role="region"
          aria-label={label}
          tabIndex={0}
          onCopy={handleSelectionCopy}
          data-chat-shell-scroll=""
          data-chat-shell-generating={isGenerating}
          // The rail and the room for a scrollbar are as wide together as the rail beside the composer.
          className="group/shell @container/page min-h-0 flex-1 overflow-x-clip overflow-y-auto -outline-offset-2 [overflow-anchor:none] [scrollbar-gutter:stable_both-edges] [--rail:6px] data-pointer-focus:outline-none"
        >
          <div>
            <div data-chat-shell-content-start="" className="h-3" />
            <div data-chat-shell-intrinsic-content="" className="flow-root">
              {items.length > 0 && from === 0 && contentStartSlot}
              {items.length === 0
                ? loadingContent
                : items
                    .slice(from, until)
                    .map((item, index) => (
                      <ConversationItemInner
                        key={keys[from + index]}
                        item={item}
                        itemKey={keys[from + index]!}
                        activeExchangeTarget={
                          keys[from + index] === activeExchange?.itemKey
                            ? (activeExchange?.target ?? "")
                            : undefined
                        }
                        renderItem={renderItem}
                      />
                    ))}
            </div>
            <div
              data-chat-shell-content-end=""
              className="flow-root group-data-[chat-shell-generating=true]/shell:mt-(--chat-shell-follow-gap)"
            >
              {contentEndSlot}
            </div>
          </div>
        </div>
        {renderFloatingSlot && (
          <div
            className={cn(
              "relative flex h-9 shrink-0 items-center justify-center",
              "before:pointer-events-none before:absolute before:inset-x-3 before:bottom-full before:h-3 before:bg-linear-to-t before:from-(--bg-default)",
              // The frame around a thread that has the focus is whole.
              "group-has-[>[data-chat-shell-scroll]:focus-visible]/frame:before:bottom-[calc(100%+2px)]"
            )}
          >
            {renderFloatingSlot({ isAtEnd, scrollToEnd: scroll.scrollToEnd })}
          </div>
        )}
      </div>
    </StopFollowingContext>
  )
}
