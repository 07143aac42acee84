import type { OutboxMessage } from "../outbox/OutboxMessage.ts"
import type { PendingUserItem, ThreadItem } from "./ThreadItem.ts"

/** The same one for each message: what draws it compares. */
const knownItems = new WeakMap<OutboxMessage, PendingUserItem>()

/**
 * Puts what is on its way where it was written: behind as many of the user's messages as stood there then. More
 * of them may have come since, at the beginning: those are older than it.
 */
export function withPending(
  items: readonly ThreadItem[],
  outbox: readonly OutboxMessage[]
): readonly ThreadItem[] {
  if (outbox.length === 0) return items
  const placed: ThreadItem[] = []
  const waiting = outbox.toSorted((one, other) => one.seq - other.seq)
  let shown = 0
  for (const item of items) {
    if (item.kind === "user") {
      const at = item.at ?? -Infinity
      const isNext = ({ shownBefore, sentAt }: OutboxMessage) => shownBefore <= shown && sentAt < at
      while (waiting[0] && isNext(waiting[0])) placed.push(toItem(waiting.shift()!))
      shown++
    }
    placed.push(item)
  }
  return [...placed, ...waiting.map(toItem)]
}

function toItem(message: OutboxMessage): PendingUserItem {
  const item = knownItems.get(message) ?? { kind: "pending_user", id: message.key, message }
  knownItems.set(message, item)
  return item
}
