/*
 * Shows the chats under headings by date and decides how many of them are drawn. The list from
 * useChatsList is first cut to the limit, and what remains visible is grouped by day. The hidden
 * rest is summed up in ShowMoreRow, which lifts the limit for as long as the section stays
 * mounted. Further pages are read only when nothing is hidden, so the two ways of getting more
 * never show together.
 */
import { useMemo, useState } from "react"
import { SIDEBAR_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import {
  IconChevronDownSm,
  LoadFailure,
  SivoSidebar,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { getSidebarOverflow } from "../sections/sidebarOverflow.ts"
import { SidebarCategoryBody, SidebarSectionHeaderTitle } from "../sections/SidebarSection.tsx"
import { useHiddenChatsActivity } from "../sections/useHiddenChatsActivity.ts"
import { ChatMark } from "./ChatRow.tsx"
import { ChatRows } from "./ChatRows.tsx"
import { getChatDateGroupLabel, groupChatsByUpdatedDate } from "./dateGroups.ts"
import { ReadMoreWhenNear } from "./ReadMoreWhenNear.tsx"
import { useChatsList } from "./useChatsList.ts"
import { useStartOfToday } from "./useStartOfToday.ts"

/**
 * Outside the component, so it stays the same array and the memo that groups the chats need not
 * list it.
 */
const groupKeys = ["today", "yesterday", "last_week", "last_month"] as const
const firstChatLimit = 60

/** The user's chats by the day on which they were last written in. */
export function ChatsSection({ history }: { readonly history: ChatHistoryQueryInput }) {
  const t = useTranslations("Chat.left_panel")
  const startOfToday = useStartOfToday()
  const [chatLimit, setChatLimit] = useState<number | "all">(firstChatLimit)
  const { chats, hasFailed, readMore, tryAgain } = useChatsList(history)
  // Runs before the list is there, on an empty array, because hooks may not follow the early
  // returns below. "all" becomes null, which stands for no limit.
  const overflow = useMemo(
    () => getSidebarOverflow(chats ?? [], chatLimit === "all" ? null : chatLimit, false),
    [chats, chatLimit]
  )
  const { visibleItems } = overflow
  const groups = useMemo(
    () => groupChatsByUpdatedDate(visibleItems, new Date(startOfToday), groupKeys),
    [visibleItems, startOfToday]
  )
  // No list yet: either it is still being read or reading has failed. Once there are chats they
  // stay on show, and hasFailed is not looked at.
  if (!chats) {
    if (!hasFailed) return <ChatsSkeleton />
    return <LoadFailure className="px-7 py-2" text={t("load_failed")} onRetry={tryAgain} />
  }

  const showAll = (): void => {
    track(TrackingEventName.SIDEBAR_SECTION_ACTION_CLICKED, {
      section: "chats",
      action: "set_chat_limit",
      control: "show_more_row",
      placement: "chat_list",
      product_surface: PRODUCT_TYPES.WORK,
      chat_limit: "all",
      metadata: SIDEBAR_EVENT_METADATA
    })
    setChatLimit("all")
  }
  // ReadMoreWhenNear is keyed by the number of all chats read, so it mounts afresh after a page
  // has come in: going from 50 to 100 chats gives a new one that can ask again.
  return (
    <>
      {groups.map(({ key, chats }) => {
        // Here chats are those of one group. The rows still get all visibleItems as among, so that
        // two chats called alike are told apart even when they stand under different dates.
        const label = getChatDateGroupLabel(key, t)
        return (
          <section key={key} aria-label={label}>
            <SivoSidebar.StickyGroupLabel>
              <SidebarSectionHeaderTitle fold={null} label={label} />
            </SivoSidebar.StickyGroupLabel>
            <SidebarCategoryBody fold={null}>
              <ChatRows chats={chats} among={visibleItems} />
            </SidebarCategoryBody>
          </section>
        )
      })}
      {overflow.kind === "collapsed" && (
        <ShowMoreRow hiddenChats={overflow.hiddenItems} onSelect={showAll} />
      )}
      {overflow.kind === "fits" && readMore && (
        <ReadMoreWhenNear key={chats.length} readMore={readMore} />
      )}
    </>
  )
}

interface ShowMoreRowProps {
  readonly hiddenChats: readonly { readonly id: string }[]
  readonly onSelect: () => void
}

function ShowMoreRow({ hiddenChats, onSelect }: ShowMoreRowProps) {
  const t = useTranslations("Chat.left_panel")
  // A falsy activity means that nothing goes on among the hidden chats, and the plain chevron
  // shows. Otherwise the mark takes its place, so that work or unread answers are noticed without
  // unfolding the list.
  const activity = useHiddenChatsActivity(hiddenChats)
  return (
    <SidebarMenu>
      <SidebarRow
        href={null}
        label={t("show_more")}
        leadingIcon={
          activity ? (
            <ChatMark isWorking={activity === "working"} isUnread={activity === "unread"} />
          ) : (
            <IconChevronDownSm size={14} aria-hidden />
          )
        }
        onSelect={onSelect}
      />
    </SidebarMenu>
  )
}

/**
 * The widths are also the React keys, so no two may be equal. The class names are written out
 * because Tailwind finds classes by scanning the source for whole names.
 */
const skeletonWidths = ["w-3/5", "w-4/5", "w-2/5", "w-3/4", "w-1/2"]

const ChatsSkeleton = () => (
  <div aria-hidden className="flex flex-col gap-3.5 ps-7 pe-2 pt-8">
    {skeletonWidths.map((width) => (
      <SivoSkeleton key={width} className={`h-3.5 ${width}`} />
    ))}
  </div>
)
