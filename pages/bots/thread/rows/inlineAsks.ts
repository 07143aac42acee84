import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { timeOf } from "./entries.ts"
import type { AskEntry, ThreadEntry } from "./Wake.ts"

/** The rest waits in the tray, or settles by itself. */
const inlineKinds: ReadonlySet<string> = new Set(["question", "approval", "notice"])

const knownEntries = new WeakMap<InboxItem, AskEntry>()

export const askEntryId = ({ inboxItemId }: Pick<InboxItem, "inboxItemId">): string =>
  `ask:${inboxItemId}`

/** What stands in a thread to be answered there, the oldest first. Of what is only told, the newest. */
export function inlineAsksOf(inbox: readonly InboxItem[]): readonly InboxItem[] {
  const open = inbox.filter(({ kind, status }) => status === "open" && inlineKinds.has(kind))
  const newestNotice = open.findLast(({ kind }) => kind === "notice")
  return open
    .filter((item) => item.kind !== "notice" || item === newestNotice)
    .toSorted((one, other) => one.createdAt - other.createdAt)
}

/** What the bot has told before, and its user hasn't put away. The last one first. */
export const olderNoticesOf = (inbox: readonly InboxItem[]): readonly InboxItem[] =>
  inbox
    .filter(({ kind, status }) => status === "open" && kind === "notice")
    .slice(0, -1)
    .toReversed()

/** Puts each ask behind what the bot had done by then. What is written later stands below it. */
export function withAsks(
  entries: readonly ThreadEntry[],
  asks: readonly InboxItem[],
  olderNotices: readonly InboxItem[] = none
): readonly ThreadEntry[] {
  const placed = [...entries]
  for (const ask of asks) {
    const before = placed.findLastIndex((entry) => {
      const at = timeOf(entry)
      return at !== null && at <= ask.createdAt
    })
    placed.splice(before + 1, 0, toEntry(ask, ask.kind === "notice" ? olderNotices : none))
  }
  return placed
}

const none: readonly never[] = []

/** The same one each time: what draws it compares. */
function toEntry(item: InboxItem, older: readonly InboxItem[]): AskEntry {
  const known = knownEntries.get(item)
  if (known?.older.length === older.length && known.older.every((one, at) => one === older[at])) {
    return known
  }
  const entry: AskEntry = { kind: "ask", id: askEntryId(item), item, older }
  knownEntries.set(item, entry)
  return entry
}
