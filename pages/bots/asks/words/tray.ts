import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { isWaitingAsk, setupsForTheChief, type SubAgentStatus } from "../../faces/index.ts"
import type { AskWriteState } from "../cards/AskCardProps.ts"

type Writes = ReadonlyMap<string, { readonly state: AskWriteState }>

interface ListedItem {
  readonly botId: string
  readonly item: InboxItem
}

/** The chief looks after bots that are still being set up. Everything else is the bot's own. */
export const askOwnerOf = (
  botId: string,
  { kind }: Pick<InboxItem, "kind">,
  chonks: readonly { readonly botId: string }[]
): string =>
  kind === "hire" && chonks.some((chonk) => chonk.botId === OSKA_BOT_ID) ? OSKA_BOT_ID : botId

export interface ChiefSetups<Item extends ListedItem> {
  /** They wait now. */
  readonly asks: readonly Item[]
  /** Bots that are to be set up, also those that were put off. */
  readonly drafts: ReadonlySet<string>
}

export function chiefSetupsOf<Item extends ListedItem>(
  items: readonly Item[],
  { now, chonks }: { readonly now: number; readonly chonks: readonly { readonly botId: string }[] }
): ChiefSetups<Item> {
  const open = items.filter(
    ({ botId, item }) =>
      botId !== OSKA_BOT_ID &&
      item.kind === "hire" &&
      item.status === "open" &&
      askOwnerOf(botId, item, chonks) === OSKA_BOT_ID
  )
  return {
    asks: open.filter(({ item }) => isWaitingAsk(item, now)),
    drafts: new Set(open.map(({ botId }) => botId))
  }
}

/** What waits for the user, without what was answered or put off a moment ago. */
export const trayAsksOf = <Item extends InboxItem>(
  items: readonly Item[],
  { now, writes }: { readonly now: number; readonly writes: Writes }
): readonly Item[] =>
  items.filter((item) => {
    const state = writes.get(item.inboxItemId)?.state
    return isWaitingAsk(item, now) && state !== "sent" && state !== "snoozed"
  })

export interface TrayOwner {
  readonly botId: string
  readonly now: number
  readonly chonks: readonly Pick<ListedKivet, "botId" | "status" | "waitingByKind">[]
}

/** How many asks wait in a bot's tray. */
export function trayWaitingOf(
  inbox: readonly InboxItem[],
  { botId, now, chonks }: TrayOwner
): number {
  const own = trayAsksOf(inbox, { now, writes: new Map() }).length
  return botId === OSKA_BOT_ID ? own + setupsForTheChief(chonks) : own
}

export type SubAgentTone = "needs_you" | "active" | "alert" | "quiet" | "default"

/** How loud the status of a thread is. A start that its user has refused alarms nobody. */
export function subAgentTone({ kind }: SubAgentStatus): SubAgentTone {
  switch (kind) {
    case "waiting_for_user":
      return "needs_you"
    case "starting":
    case "working":
      return "active"
    case "failed":
      return "alert"
    case "done":
    case "stopped":
    case "idle":
    case "archived":
    case "declined":
    case "no_answer":
      return "quiet"
    default:
      return "default"
  }
}
