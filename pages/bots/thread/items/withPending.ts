import { isWaiting } from "../outbox/outbox.ts"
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
  const inOrder = outbox.toSorted((one, other) => one.seq - other.seq)
  const firstWaiting = inOrder.findIndex(({ status }) => isWaiting(status))
  const pending = inOrder.map((message, at) =>
    toItem(message, firstWaiting !== -1 && firstWaiting < at)
  )
  let shown = 0
  for (const item of items) {
    if (item.kind === "user") {
      const at = item.at ?? -Infinity
      const isNext = ({ message: { shownBefore, sentAt } }: PendingUserItem) =>
        shownBefore <= shown && sentAt < at
      while (pending[0] && isNext(pending[0])) placed.push(pending.shift()!)
      shown++
    }
    placed.push(item)
  }
  return [...placed, ...pending]
}

function toItem(message: OutboxMessage, hasEarlierWaiting: boolean): PendingUserItem {
  const known = knownItems.get(message)
  if (known?.hasEarlierWaiting === hasEarlierWaiting) return known
  const item = { kind: "pending_user", id: message.key, message, hasEarlierWaiting } as const
  knownItems.set(message, item)
  return item
}
