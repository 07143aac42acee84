import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { BotView } from "../../procedures/index.ts"
import type { KivetInboxEntry } from "./kivetEntries.ts"

export type ListedNotice = Pick<KivetInboxEntry, "botId" | "item" | "threadTitle">

/**
 * What bots tell and nobody has put away. The chief is followed live, and the others are as the list was read
 * last. `threadNames` are the chief's.
 */
export function openInboxNotices(
  inbox: readonly ListedNotice[] | null,
  chief: BotView,
  threadNames: ReadonlyMap<string, string>
): readonly ListedNotice[] {
  const listed = inbox ?? []
  const open = listed.filter(({ item }) => isOpenNotice(item))
  if (chief.kind !== "ready") return open
  if (inbox && (chief.isRecalled || chief.connection.kind !== "live")) return open
  const known = new Map(
    listed
      .filter(({ botId }) => botId === OSKA_BOT_ID)
      .map((entry) => [entry.item.inboxItemId, entry])
  )
  const live = chief.state.inbox.filter(isOpenNotice).flatMap((item) => {
    const copy = known.get(item.inboxItemId)
    // The page has heard of it first that its user has put it away.
    if (copy && copy.item.createdAt === item.createdAt && copy.item.status !== "open") return []
    const name = threadNames.get(item.aboutThreadId ?? "")
    return { botId: OSKA_BOT_ID, item, threadTitle: name ?? copy?.threadTitle ?? null }
  })
  return [...live, ...open.filter(({ botId }) => botId !== OSKA_BOT_ID)]
}

const isOpenNotice = ({ kind, status }: InboxItem): boolean =>
  kind === "notice" && status === "open"
