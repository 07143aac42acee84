import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { ThreadEntry } from "./Wake.ts"

/** The rest waits in the tray, or settles by itself. */
const inlineKinds: ReadonlySet<string> = new Set(["question", "approval", "notice"])

const knownEntries = new WeakMap<InboxItem, ThreadEntry>()

/** What stands at the end of a thread to be answered there. Of what is only told, the newest. */
export function inlineAsksOf(inbox: readonly InboxItem[]): readonly ThreadEntry[] {
  const open = inbox.filter(({ kind, status }) => status === "open" && inlineKinds.has(kind))
  const newestNotice = open.findLast(({ kind }) => kind === "notice")
  return open
    .filter((item) => item.kind !== "notice" || item === newestNotice)
    .toSorted((one, other) => one.createdAt - other.createdAt)
    .map(toEntry)
}

function toEntry(item: InboxItem): ThreadEntry {
  const entry = knownEntries.get(item) ?? { kind: "ask", id: `ask:${item.inboxItemId}`, item }
  knownEntries.set(item, entry)
  return entry
}
