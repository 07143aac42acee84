import { askEntryId } from "../rows/inlineAsks.ts"
import type { ThreadEntry } from "../rows/Wake.ts"

type ItemEntry = Extract<ThreadEntry, { readonly kind: "item" }>

/** The block that shows a message, or the answer to what the bot has asked. */
export const entryOfMessage = (
  entries: readonly ThreadEntry[],
  messageId: string | null
): ThreadEntry | null =>
  (messageId !== null && entries.findLast((entry) => showsMessage(entry, messageId))) || null

/** A folded run stands in the block that it was folded into. */
export const foldOf = (entries: readonly ThreadEntry[], entryId: string): ThreadEntry | undefined =>
  entries.find(
    (entry) => entry.kind === "quiet_runs" && entry.runs.some(({ id }) => id === entryId)
  )

function showsMessage(entry: ThreadEntry, messageId: string): boolean {
  switch (entry.kind) {
    case "item":
      return [entry.id, entry.item.id, askOf(entry.item)].includes(messageId)
    case "wake":
    case "ended":
      return entry.id === messageId || entry.wake.replies.some(({ id }) => id === messageId)
    case "quiet_runs":
      return entry.runs.some((run) => showsMessage(run, messageId))
    default:
      return false
  }
}

/** What was answered stands in its answer. */
const askOf = (item: ItemEntry["item"]): string | null =>
  item.kind === "answer" ? askEntryId(item) : null
