/*
 * Decides from the key of a cached list which chats belong in it. The key is read into filters,
 * and a chat's access, product and origin are then held against them. There are two full checks:
 * one for a chat that leaves its project, which minds pinning, and one for a chat found elsewhere,
 * which minds projects instead. An absent filter means a default, and not the same one in each
 * check.
 */
import type { QueryKey } from "@tanstack/react-query"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { PERMISSIONS, VISIBILITIES } from "#shared/records/chat/kinds.ts"
import type { ProjectChat } from "#shared/service/project.ts"

/** Which chats a cached list holds. */
export interface ListFilters {
  /** Private ones when absent. */
  readonly chatVisibility?: string
  /**
   * When absent, `matchesFilters` takes any permission, while the other two checks assume write.
   */
  readonly chatPermission?: string
  /**
   * Only an explicit false leaves such chats out.
   */
  readonly includeProjectChats?: boolean
  readonly pinned?: boolean
  readonly productType?: string
  readonly includeScheduledTaskChats?: boolean
}

/**
 * `satisfies` demands an entry for each filter, so a new one cannot be added to the interface and
 * then go unread.
 */
const filterTypes = {
  chatVisibility: "string",
  chatPermission: "string",
  includeProjectChats: "boolean",
  pinned: "boolean",
  productType: "string",
  includeScheduledTaskChats: "boolean"
} satisfies Record<keyof ListFilters, "string" | "boolean">

/** Reads from the key of a cached list what it was asked for. */
export function getQueryInput([, options]: QueryKey): ListFilters {
  const input = isRecord(options) ? options["input"] : undefined
  if (!isRecord(input)) return {}
  // A value of the wrong type is left out like a missing one, so `pinned: "true"` counts as no
  // filter.
  return Object.fromEntries(
    Object.entries(filterTypes)
      .map(([name, type]) => [name, input[name], type] as const)
      .filter(([, value, type]) => typeof value === type)
  )
}

type ChatAccess = Pick<ProjectChat, "chatVisibility" | "chatPermission">

export function matchesFilters(chat: ChatAccess, filters: ListFilters): boolean {
  const { chatVisibility = VISIBILITIES.PRIVATE, chatPermission } = filters
  // A public list takes whatever is not private; any other list needs the very same visibility.
  const isVisible =
    chatVisibility === VISIBILITIES.PUBLIC
      ? chat.chatVisibility !== VISIBILITIES.PRIVATE
      : chat.chatVisibility === chatVisibility
  return isVisible && (!chatPermission || chat.chatPermission === chatPermission)
}

export interface ChatOrigin {
  readonly productType: string
  readonly isScheduledTaskChat: boolean
}

/** Whether a chat that leaves its project belongs in the list then. */
export function matchesListFilters(
  chat: ChatAccess & Pick<ProjectChat, "pinned">,
  filters: ListFilters,
  { productType, isScheduledTaskChat }: ChatOrigin
): boolean {
  // `includeProjectChats` is not asked about, as the chat will be in no project.
  const { chatPermission = PERMISSIONS.WRITE, pinned = false } = filters
  return (
    matchesFilters(chat, { ...filters, chatPermission }) &&
    chat.pinned === pinned &&
    (!filters.productType || filters.productType === productType) &&
    !(isScheduledTaskChat && filters.includeScheduledTaskChats === false)
  )
}

export interface FoundChat {
  readonly chat: { readonly projectId: string | null }
  /** Of the list in which it was found. */
  readonly filters: ListFilters
}

/** Whether a chat belongs in the list, pinned or not. */
export function fitsList(
  { chat, filters: own }: FoundChat,
  list: ListFilters,
  isScheduledTaskChat: boolean
): boolean {
  // The defaults apply to both sides, so a list that names no visibility equals one that asks for
  // private chats.
  const visibilityOf = ({ chatVisibility = VISIBILITIES.PRIVATE }: ListFilters) => chatVisibility
  const permissionOf = ({ chatPermission = PERMISSIONS.WRITE }: ListFilters) => chatPermission
  // A product type that is missing on either side rules nothing out; two that are known must be
  // equal.
  return (
    !(isScheduledTaskChat && list.includeScheduledTaskChats === false) &&
    (list.includeProjectChats !== false || chat.projectId === null) &&
    visibilityOf(list) === visibilityOf(own) &&
    permissionOf(list) === permissionOf(own) &&
    (!list.productType || !own.productType || list.productType === own.productType)
  )
}
