/*
 * Puts a search field above a list and decides what stands below it: a placeholder, a message, a
 * retry row or the results. The caller supplies the items with the state of their reading, and
 * draws the results itself. The text typed is kept here, so it lasts as long as the component
 * stays mounted.
 */
import { useState, type ReactNode } from "react"
import { fuzzySearch, IconArrowRotateClockwise } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ChatInputEmptySearch, ChatInputEmptyState } from "../list/ChatInputEmptyState.tsx"
import { ChatInputLargeListItem } from "../list/ChatInputLargeListItem.tsx"
import { ChatInputList, ChatInputListRoot, ChatInputListSkeleton } from "../list/ChatInputList.tsx"
import { ChatInputListSearch } from "../list/ChatInputListSearch.tsx"
import type { SourceRead } from "../useSlashCommandItems.ts"

export interface SearchedListProps<Item> {
  readonly items: readonly Item[]
  readonly read: SourceRead
  readonly hasAutoFocus: boolean
  readonly hasCompactIcons?: boolean
  readonly filters?: ReactNode
  /** Stays below the list, whatever it holds. */
  readonly footer?: ReactNode
  /** Draws what the search has left. */
  readonly children: (found: readonly Item[]) => ReactNode
}

/** A list of the service with its search, and what stands there while it has nothing to show. */
export function SearchedList<Item extends { readonly searchText: string }>({
  items,
  read,
  hasAutoFocus,
  hasCompactIcons,
  filters,
  footer,
  children
}: SearchedListProps<Item>) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const [search, setSearch] = useState("")
  // Items come before the state of the reading: if there are any, they stay visible during a new
  // load or after an error. The caller's function is never called with an empty result.
  const draw = (): ReactNode => {
    if (items.length === 0) {
      if (read.isLoading) {
        return (
          <ChatInputList scrollable={false}>
            <ChatInputListSkeleton hasCompactIcons={hasCompactIcons} />
          </ChatInputList>
        )
      }
      // Neither loading nor failed, so the service really has nothing. That is told apart from a
      // search without a match, which has its own message.
      if (!read.isError) return <ChatInputEmptyState message={t("nothing")} />
      return (
        <ChatInputList scrollable={false}>
          <ChatInputLargeListItem
            isCompact
            icon={<IconArrowRotateClockwise aria-hidden size={16} className="shrink-0" />}
            name={t("retry")}
            onSelect={() => void read.refetch()}
          />
        </ChatInputList>
      )
    }
    const found = fuzzySearch(items, "searchText", search)
    return found.length > 0 ? children(found) : <ChatInputEmptySearch />
  }
  // The field stands outside the changing part, so it keeps its focus and text while placeholder,
  // results and messages take turns.
  return (
    <ChatInputListRoot>
      <ChatInputListSearch search={search} onSearch={setSearch} hasAutoFocus={hasAutoFocus} />
      {filters}
      {draw()}
      {footer && <div className="shrink-0 border-t border-default p-1">{footer}</div>}
    </ChatInputListRoot>
  )
}
