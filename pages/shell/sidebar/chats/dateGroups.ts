import type { ListChat } from "#shared/service/chat.ts"

/** The start of a day so many days before. Not all days have 24 hours. */
const daysBefore = (startOfToday: Date, days: number): Date =>
  new Date(startOfToday.getFullYear(), startOfToday.getMonth(), startOfToday.getDate() - days)

/** From when on a chat belongs to the group. */
export const DATE_GROUP_STARTS = {
  today: (startOfToday: Date) => startOfToday,
  yesterday: (startOfToday: Date) => daysBefore(startOfToday, 1),
  last_3_days: (startOfToday: Date) => daysBefore(startOfToday, 3),
  last_week: (startOfToday: Date) => daysBefore(startOfToday, 7),
  last_month: (startOfToday: Date) => daysBefore(startOfToday, 30)
}

type DatedGroupKey = keyof typeof DATE_GROUP_STARTS
export type DateGroupKey = DatedGroupKey | "older"

export interface DateGroup<Chat> {
  readonly key: DateGroupKey
  readonly chats: readonly Chat[]
}

/** Puts each chat into the first of the groups that reaches back to its last update. */
export function groupChatsByUpdatedDate<Chat extends Pick<ListChat, "updatedAt">>(
  chats: readonly Chat[],
  now: Date,
  keys: readonly DatedGroupKey[]
): readonly DateGroup<Chat>[] {
  const startOfToday = daysBefore(now, 0)
  const starts = keys.map((key) => ({ key, start: DATE_GROUP_STARTS[key](startOfToday) }))
  const groups = new Map<DateGroupKey, Chat[]>([...keys, "older" as const].map((key) => [key, []]))
  for (const chat of chats) {
    const group = starts.find(({ start }) => start <= chat.updatedAt)
    groups.get(group?.key ?? "older")?.push(chat)
  }
  return [...groups].filter(([, chats]) => chats.length > 0).map(([key, chats]) => ({ key, chats }))
}

const labelKeys = {
  today: "recent",
  yesterday: "yesterday",
  last_3_days: "last_3_days",
  last_week: "last_week",
  last_month: "last_month",
  older: "older"
} as const satisfies Record<DateGroupKey, string>

type LabelKey = (typeof labelKeys)[DateGroupKey]

/** `t` speaks of the sidebar, "Chat.left_panel". */
export const getChatDateGroupLabel = (key: DateGroupKey, t: (key: LabelKey) => string): string =>
  t(labelKeys[key])
