/*
 * Shows the chats that a search finds, either in a list of their own or as a few rows among
 * everything else. Both ways use the same search hook and draw the same rows, which open a chat in
 * the current product. The full list also shows recent chats by day when nothing is typed, and
 * offers to try again after a failure. The short one sends the user to the full list for that.
 */
import type { ReactNode } from "react"
import {
  IconArrowRotateClockwise,
  IconChatBubble,
  SivoCommandEmpty,
  SivoCommandItem,
  SivoCommandItemLeadIcon,
  SivoCommandList,
  SivoCommandLoading
} from "../../../base/design-system/index.ts"
import { useLocale, useNow, useTranslations } from "../../../base/i18n/index.ts"
import { getProductChatRoute } from "../../../service/navigation/index.ts"
import type { PaletteSource, SearchProps, SourceProps } from "../PaletteSource.ts"
import { displayedEntityRows } from "../rows/displayedEntityRows.ts"
import { CmdkEntityGroup, CmdkEntityRow, CmdkSeeAllItem } from "../rows/EntityRows.tsx"
import { entityFooterValue } from "../rows/entityValues.ts"
import {
  formatArticleDate,
  formatRelativeTime,
  getCmdkChatDateKey,
  groupRecentChatsByDate
} from "./chatDates.ts"
import { HighlightedSearchResultTitle, MessagePreview } from "./HighlightedTexts.tsx"
import { useChatSearch, type ChatSearch, type FoundChat } from "./useChatSearch.ts"
import { useChooseFound } from "./useChooseFound.ts"

/** Searches all chats of a product, also in their messages. */
const CmdkChats = (props: SourceProps) => (
  <SivoCommandList>
    <CmdkChatsResults {...props} />
  </SivoCommandList>
)

/** So many chats are drawn at most: a list of thousands would hold up each letter. */
const maxChats = 50

function CmdkChatsResults({ search, productType, onOpen }: SourceProps) {
  const t = useTranslations("General.command_k")
  const { results, isSearching, tryAgain } = useChatSearch(search, productType)
  // The results are in order already, so the cut drops the last ones: of 120 chats the first 50
  // are drawn.
  const shown = results.slice(0, maxChats)
  const rowsOf = (results: readonly FoundChat[]) => (
    <ChatRows results={results} search={search} productType={productType} onOpen={onOpen} />
  )
  // Rows stay while a search runs or after it failed; loading and the empty text need a list
  // without rows. The row for trying again can't stand beside the loading one, since "tryAgain" is
  // null during a search. Text of spaces alone counts as no search.
  return (
    <>
      {search.trim() && shown.length > 0 && (
        <CmdkEntityGroup heading={t("chats")}>{rowsOf(shown)}</CmdkEntityGroup>
      )}
      {!search.trim() && <ChatsByDate results={shown} rowsOf={rowsOf} />}
      {isSearching && shown.length === 0 && <SivoCommandLoading />}
      {tryAgain && (
        <SivoCommandItem value={entityFooterValue("chats", "try-again")} onSelect={tryAgain}>
          <SivoCommandItemLeadIcon icon={IconArrowRotateClockwise} />
          {t("search_failed")}
        </SivoCommandItem>
      )}
      {!isSearching && !tryAgain && shown.length === 0 && (
        <SivoCommandEmpty>
          {search.trim() ? t("no_chats_found", { search }) : t("no_chats")}
        </SivoCommandEmpty>
      )}
    </>
  )
}

interface ChatsByDateProps {
  readonly results: readonly FoundChat[]
  readonly rowsOf: (results: readonly FoundChat[]) => ReactNode
}

function ChatsByDate({ results, rowsOf }: ChatsByDateProps) {
  const t = useTranslations("General.command_k")
  const locale = useLocale()
  // Days are compared by the user's calendar and not by 24 hours: at 00:10, a chat from 23:50 is
  // no longer under today.
  const today = getCmdkChatDateKey(useNow())
  // Grouping reads "updatedAt" from the item itself, while a result has it in its chat, so each
  // result is wrapped here and unwrapped again for its rows.
  const dated = results.map((result) => ({ result, updatedAt: result.chat.updatedAt }))
  // Groups keep the order in which their days first appear. The latest day comes first because the
  // results without a search are sorted that way.
  return groupRecentChatsByDate(dated).map(({ key, date, chats }) => (
    <CmdkEntityGroup
      key={key}
      heading={
        key === today
          ? t("today")
          : formatArticleDate(date, {
              format: "short",
              yesterdayTranslation: t("yesterday"),
              locale
            })
      }
    >
      {rowsOf(chats.map(({ result }) => result))}
    </CmdkEntityGroup>
  ))
}

interface ChatRowsProps extends SourceProps {
  readonly results: readonly FoundChat[]
}

/**
 * Keyed by chat, so a row keeps its state when results move. A row that waits to be opened depends
 * on that.
 */
const ChatRows = ({ results, ...props }: ChatRowsProps) =>
  results.map((result) => <ChatRow key={result.chat.id} {...props} result={result} />)

interface ChatRowProps extends SourceProps {
  readonly result: FoundChat
}

function ChatRow({ result, search, productType, onOpen }: ChatRowProps) {
  const t = useTranslations("Chat.left_panel")
  const locale = useLocale()
  const now = useNow().getTime()
  // Chats known from the page's lists carry no "isOld", and count as current.
  const { preview, isOld = false } = result
  const { id, title, updatedAt } = result.chat
  // A row left over from the former search doesn't open at once; it waits until the new answer
  // confirms it.
  const choose = useChooseFound(isOld, () => onOpen(getProductChatRoute(productType, id)))
  return (
    <CmdkEntityRow
      source="chats"
      id={id}
      isFaded={isOld}
      icon={<IconChatBubble aria-hidden size={16} />}
      title={<HighlightedSearchResultTitle search={search.trim()} title={title || t("untitled")} />}
      detail={
        preview === null ? (
          formatRelativeTime(updatedAt.getTime(), locale, now)
        ) : (
          <MessagePreview preview={preview} />
        )
      }
      onSelect={choose}
    />
  )
}

function SearchedChats({ children, ...props }: SearchProps) {
  const found = useChatSearch(props.search, props.productType)
  const { results, isScattered, isSearching } = found
  // Having rows is checked too, since a search without any result need not be marked as scattered.
  return children({
    isNamed: results.length > 0 && !isScattered,
    // The service may still find the words in a message.
    isSearching,
    // Chats that only have the letters are held back until the palette says that nothing anywhere
    // has a better match. Only the rows are emptied: the rest of "found" stays, so loading and
    // failure still show.
    draw: ({ takesScattered, onSeeAll }) => (
      <FoundChats
        {...props}
        found={!isScattered || takesScattered ? found : { ...found, results: [] }}
        onSeeAll={onSeeAll}
      />
    )
  })
}

/**
 * A chat may be found by its messages while its title has none of the words. Ranking the rows by
 * title again would misplace it, hence "isRanked".
 */
export const chatSource = {
  name: "chats",
  prefix: "#",
  isRanked: true,
  Page: CmdkChats,
  Search: SearchedChats
} as const satisfies PaletteSource

interface FoundChatsProps extends SourceProps {
  readonly found: ChatSearch
  readonly onSeeAll: () => void
}

/** The first few chats that a search finds, among everything else. */
function FoundChats({ found, onSeeAll, ...props }: FoundChatsProps) {
  const t = useTranslations("General.command_k")
  const { results, isSearching, tryAgain } = found
  // Cuts the results down to a preview and tells whether any were left out.
  const { rows, hasMore } = displayedEntityRows(results, { type: "preview" })
  // What the service could not search is searched again there.
  const leadsOn = hasMore || tryAgain !== null
  // After a failure without rows the group is still drawn, with nothing but the way to the full
  // list, where trying again is offered. Loading shows only if there is neither a row nor such a
  // way.
  if (rows.length === 0 && !leadsOn) {
    return isSearching && <SivoCommandLoading data-searching />
  }
  return (
    <CmdkEntityGroup heading={t("chats")}>
      <ChatRows {...props} results={rows} />
      {leadsOn && <CmdkSeeAllItem source="chats" label={t("see_all_chats")} onSelect={onSeeAll} />}
    </CmdkEntityGroup>
  )
}
