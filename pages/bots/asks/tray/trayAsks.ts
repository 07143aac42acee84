import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { isWaitingAsk } from "../../faces/index.ts"
import { askKeyOf } from "../inbox/kivetEntries.ts"
import type { KivetAskWrite } from "../inbox/kivetWrites.ts"
import { trayAsksOf } from "../words/tray.ts"

/** An ask, and whose it is: the chief's page also has those of bots that are being set up. */
export interface TrayAsk {
  readonly key: string
  readonly botId: string
  readonly botName: string
  readonly item: InboxItem
}

export interface TraySource {
  readonly asks: readonly TrayAsk[]
  readonly writes: ReadonlyMap<string, KivetAskWrite>
}

export const toTrayAsk = (botId: string, botName: string, item: InboxItem): TrayAsk => ({
  key: askKeyOf(botId, item.inboxItemId),
  botId,
  botName,
  item
})

/** What waits, the newest first. One that is open stays, also when it was put off until later. */
export function trayAsksIn(
  { asks, writes }: TraySource,
  now: number,
  keptKey: string | null
): readonly TrayAsk[] {
  return asks
    .filter(({ key, item }) => {
      const write = writes.get(key)
      const waits = trayAsksOf([item], { now, writes: toWrites(item, write) }).length > 0
      return waits || (key === keptKey && isWaitingAsk(item, Infinity))
    })
    .toSorted((one, other) => other.item.createdAt - one.item.createdAt)
}

const toWrites = ({ inboxItemId }: InboxItem, write: KivetAskWrite | undefined) =>
  new Map(write ? [[inboxItemId, write]] : [])

/** So long what was answered can be looked at beside what waits. */
const DONE_FOR_MS = 24 * 60 * 60 * 1000
const MAX_DONE = 10

/** What its user has answered lately, the last one first. */
export function doneAsksIn({ asks, writes }: TraySource, now: number): readonly TrayAsk[] {
  return asks
    .map((ask) => {
      const item = writes.get(ask.key)?.item
      return ask.item.status === "open" && item ? { ...ask, item } : ask
    })
    .filter(
      ({ item: { kind, status, settledAt } }) =>
        kind !== "notice" &&
        (status === "answered" || status === "dismissed") &&
        now - (settledAt ?? 0) < DONE_FOR_MS
    )
    .toSorted((one, other) => (other.item.settledAt ?? 0) - (one.item.settledAt ?? 0))
    .slice(0, MAX_DONE)
}
