import type { z } from "zod"
import { readInbox, type InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { inboxRoutes } from "#shared/service/bots/inbox.ts"
import { askOwnerOf } from "../words/tray.ts"

/** What all bots have put before their user, as the service lists it. */
export type AllInbox = z.infer<typeof inboxRoutes.all.output>

/** One item, ready to be shown. */
export interface KivetInboxEntry {
  readonly key: string
  /** In whose inbox it is. */
  readonly botId: string
  /** Under whom it is shown. */
  readonly ownerId: string
  readonly chonkName: string
  readonly item: InboxItem
  readonly text: string
  readonly threadTitle: string | null
}

export const askKeyOf = (botId: string, inboxItemId: string): string => `${botId} ${inboxItemId}`

/** In the order of the list, without what can't be read. */
export function toEntries(
  { items, chonks }: AllInbox,
  textOf: (item: InboxItem, chonkName: string) => string
): readonly KivetInboxEntry[] {
  const names = new Map(chonks.map(({ botId, name }) => [botId, name]))
  return items.flatMap(({ botId, item: raw, threadTitle }) => {
    const item = readOnce(raw)
    if (!item) return []
    const ownerId = askOwnerOf(botId, item, chonks)
    const chonkName = names.get(ownerId) ?? ownerId
    return {
      key: askKeyOf(botId, item.inboxItemId),
      botId,
      ownerId,
      chonkName,
      item,
      text: textOf(item, chonkName),
      threadTitle: threadTitle ?? null
    }
  })
}

const known = new WeakMap<object, InboxItem | null>()

/** The query keeps items that haven't changed: most of a long list is read once. */
function readOnce(raw: unknown): InboxItem | null {
  if (typeof raw !== "object" || raw === null) return readInbox([raw])[0] ?? null
  const read = known.get(raw)
  if (read !== undefined) return read
  const [item = null] = readInbox([raw])
  known.set(raw, item)
  return item
}
