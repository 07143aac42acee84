/*
 * Offers what can be named after "/" and puts the choice into the editor as a chip, or runs it as
 * a command. The popover reports the typed query, `getRows` turns it into rows, and `choose` acts
 * on one of them, whether it came from the keyboard or a click. The same `getRows` decides whether
 * there are matches and what is drawn, so the two agree. The active row is remembered by key, not
 * by position. Choosing an item replaces the typed range first and closes the popover afterwards.
 */
import { useId, useState } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import {
  IconArrowRotateClockwise,
  ListPages,
  SivoBadge
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import {
  FocusTriggerPopover,
  useNavigationListener,
  useTriggerPopover
} from "../../../editors/rich-text/index.ts"
import { useEditor } from "../editor/EditorContext.ts"
import { useChatComposer, useChatInputSurroundings } from "../form/ChatInputContext.ts"
import { getSkillSelectionProperties } from "./getSkillSelectionProperties.ts"
import { List } from "./list/List.tsx"
import { MenuRow } from "./MenuRow.tsx"
import { searchSlashCommandItems } from "./searchSlashCommandItems.ts"
import { getItemKey, type SlashCommandItem } from "./SlashCommandItem.ts"
import { SlashCommandItemIcon } from "./SlashCommandItemIcon.tsx"
import { SlashCommandMenuLoadingSkeleton } from "./SlashCommandMenuLoadingSkeleton.tsx"
import { toSlashNodeAttrs } from "./toSlashNodeAttrs.ts"
import { useSlashCommandAccess } from "./useSlashCommandAccess.ts"
import { useSlashCommandItems } from "./useSlashCommandItems.ts"

export interface SlashCommandMenuProps {
  readonly productType: ProductType
  readonly chatVisibility: ChatRecord["visibility"]
  /** What only this composer's surface offers, such as skills of its machine. They come first. */
  readonly ownItems?: readonly SlashCommandItem[]
  readonly onCommand?: (commandId: string) => void
}

/**
 * One shared array, so that a caller without own items does not cause a new default with each
 * render.
 */
const noItems: readonly SlashCommandItem[] = []

/**
 * Item keys begin with "item:", so the fixed key of the retry row can't collide with them.
 */
type Row =
  | { readonly type: "item"; readonly key: string; readonly item: SlashCommandItem }
  | { readonly type: "retry_skills"; readonly key: "retry_skills" }

/** Behind "/": whatever can be named in a message. It stands inside a `ChatInput`. */
export function SlashCommandMenu({
  productType,
  chatVisibility,
  ownItems = noItems,
  onCommand
}: SlashCommandMenuProps) {
  const t = useTranslations("Chat.chat_input.slash_menu")
  const editor = useEditor()
  const composer = useChatComposer()
  const { settings } = useChatInputSurroundings()
  const access = useSlashCommandAccess({ productType, chatVisibility })
  // Goes to true when the menu first opens and is not set back, so the source stays wanted after
  // closing.
  const [isWanted, setIsWanted] = useState(false)
  const source = useSlashCommandItems({ access, tools: settings.tools, isWanted })
  const getRows = (query: string): readonly Row[] => {
    // Whoever writes "/ " or a path does not look for anything.
    if (/^\s|\//.test(query)) return []
    // Own items are handed to the search ahead of those of the service.
    const found = searchSlashCommandItems([...ownItems, ...source.items], query)
    const rows = found.map((item): Row => ({ type: "item", key: getItemKey(item), item }))
    // The retry row is added even when nothing was found. After a failure, a query such as "xyz"
    // therefore still has one row and counts as a match.
    return source.haveSkillsFailed ? [...rows, { type: "retry_skills", key: "retry_skills" }] : rows
  }
  const popover = useTriggerPopover(editor, {
    triggerChar: "/",
    hasMatches: (query) => getRows(query).length > 0
  })
  // React allows a component to set its own state while rendering. The check of `isWanted` is what
  // keeps this from looping.
  if (popover.isOpen && !isWanted) setIsWanted(true)

  const rows = popover.isOpen ? getRows(popover.query) : []
  // A key follows its item when the list changes: if the chosen one moves from row 3 to row 1 as
  // more items arrive, `active` becomes 1.
  const [activeKey, setActiveKey] = useState<string | null>(null)
  // The best match is chosen again with each letter, unless the user has moved to another that stays.
  const active = Math.max(
    0,
    rows.findIndex(({ key }) => key === activeKey)
  )

  // The keyboard may pass undefined, when there are no rows.
  const choose = (row: Row | undefined): void => {
    if (!row) return
    if (row.type === "retry_skills") {
      // The menu stays open here, so the row can show that the retry is running. A second press
      // meanwhile does nothing.
      if (!source.isRetryingSkills) source.retrySkills()
      return
    }
    const { item } = row
    // A disabled entry can be seen but not chosen. The return comes before tracking and closing,
    // so the menu stays as it is.
    if (item.type === "kivet" && item.data.isDisabled) return
    trackSelection(item, popover.query)
    const attrs = toSlashNodeAttrs(item)
    // The chip takes the place of the typed range, so this has to happen before the popover
    // closes.
    if (attrs && popover.range) {
      editor.replaceRangeWithChip(popover.range.from, popover.range.to, attrs)
    }
    // An agent is more than a chip: it also becomes the composer's `agent`, to which the message
    // goes along with its text.
    if (item.type === "agent") composer.setValues({ agent: { is: "wendle-agent", id: item.id } })
    // With a chip, the typed text has already been replaced and the rest must stay. Without one,
    // as `attrs` is null, the "/" and the query are not to be kept.
    popover.close({ keepText: attrs !== null })
    setActiveKey(null)
    // The command runs last, when the popover has been told to close and the active row is reset.
    if (item.type === "command") onCommand?.(item.id)
  }
  useNavigationListener({
    onNavigation(navigation) {
      // The keys of another composer's list are told here, too.
      if (!popover.isOpen) return
      if (navigation === "choose") choose(rows[active])
      else if (navigation === "close") {
        // Only the tracking and the reset happen here; `popover.close` is called from `onClose`
        // below.
        track(TrackingEventName.SLASH_COMMAND_MENU_ACTION, { action: "close_menu" })
        setActiveKey(null)
      } else {
        // The list wraps around: of four rows, "next" from row 3 gives 4 % 4 = 0, and going back
        // from row 0 gives -1, which `at` reads as the last row.
        const next = active + (navigation === "next" ? 1 : -1)
        setActiveKey(rows.at(next % rows.length)?.key ?? null)
      }
    }
  })

  const listId = useId()

  // All hooks stand above this return, so that their order is the same whether the menu is open or
  // closed.
  if (!popover.isOpen) return null
  // The skeleton shows only before anything is typed and while there are no rows. Own items appear
  // at once instead, and a query without matches hides the list even during loading.
  const isLoading = source.isLoading && rows.length === 0 && popover.query === ""
  return (
    <FocusTriggerPopover
      editor={editor}
      isOpen
      isVisible={rows.length > 0 || isLoading}
      position={popover.range?.from ?? 0}
      placement="top-start"
      label={t("name")}
      {...(rows.length > 0 && { activeOptionId: `${listId}${active}` })}
      className="max-h-[min(20rem,var(--radix-popper-available-height))] w-90 max-w-[calc(100vw-32px)] overflow-y-auto p-0"
      onClose={() => popover.close({ keepText: true })}
    >
      <List>
        {isLoading && <SlashCommandMenuLoadingSkeleton />}
        <ListPages items={rows} getKey={({ key }) => key} neededIndex={active}>
          {(row, index) => (
            <MenuRow
              id={`${listId}${index}`}
              place={{ number: index + 1, of: rows.length }}
              isActive={index === active}
              onPoint={() => setActiveKey(row.key)}
              onChoose={() => choose(row)}
            >
              {row.type === "item" ? (
                <ItemRow item={row.item} typeName={t(`types.${row.item.type}`)} />
              ) : (
                <span className="flex h-6 items-center gap-2 ps-1 text-muted">
                  <IconArrowRotateClockwise aria-hidden size={16} />
                  {source.isRetryingSkills ? t("retrying_skills") : t("retry_skills")}
                </span>
              )}
            </MenuRow>
          )}
        </ListPages>
      </List>
    </FocusTriggerPopover>
  )
}

function ItemRow({
  item,
  typeName
}: {
  readonly item: SlashCommandItem
  readonly typeName: string
}) {
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      <SlashCommandItemIcon item={item} />
      <span className="shrink-0 truncate">{item.name}</span>
      <span className="min-w-0 flex-1 truncate text-ui-xs text-subtle">{item.description}</span>
      {item.pill && <SivoBadge>{item.pill}</SivoBadge>}
      <span className="shrink-0 pe-1 text-ui-xs text-subtle">{typeName}</span>
    </span>
  )
}

/**
 * The query itself is not sent, only whether there was one; blanks alone count as none. Tools add
 * their name and skills the properties from `getSkillSelectionProperties`.
 */
function trackSelection(item: SlashCommandItem, query: string): void {
  if (item.type === "kivet") return
  track(TrackingEventName.SLASH_COMMAND_ITEM_SELECTED, {
    item_type: item.type,
    has_search_query: query.trim() !== "",
    ...(item.type === "tool" && { tool_name: item.data }),
    ...(item.type === "skill" && getSkillSelectionProperties(item))
  })
}
