import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { USER_KEY, type ThreadItem } from "../items/ThreadItem.ts"
import { latestOf, latestOfWake, latestWordsOf } from "./entries.ts"
import { askEntryId } from "./inlineAsks.ts"
import type { ThreadEntry, Wake } from "./Wake.ts"
import { usedAppOf } from "./wakes.ts"

/** A block as reading counts it. Times are milliseconds since the epoch. */
export type ReadRow =
  | { readonly kind: "day"; readonly id: string; readonly at: number }
  /** The user has done it. `key` ties it to what they have sent from here. */
  | {
      readonly kind: "own"
      readonly id: string
      readonly at: number | null
      readonly key: string | null
    }
  | { readonly kind: "other"; readonly id: string; readonly at: number | null }
  /** Done for the user. Whoever has read it has read up to `readTo`. */
  | {
      readonly kind: "for_user"
      readonly id: string
      readonly at: number | null
      readonly readTo: number | null
    }

/** By their blocks: each piece of an answer comes with all blocks before it. */
const knownRows = new WeakMap<ThreadEntry, ReadRow>()

export function entryRow(entry: ThreadEntry): ReadRow {
  const row = knownRows.get(entry) ?? readEntry(entry)
  knownRows.set(entry, row)
  return row
}

function readEntry(entry: ThreadEntry): ReadRow {
  const { id } = entry
  switch (entry.kind) {
    case "time_mark":
      return { kind: "day", id, at: entry.at }
    case "item":
      return sideItemRow(id, entry.item)
    case "ask":
      return cardRow(entry.item)
    case "wake":
    case "ended": {
      const reading = readingOf(entry.wake)
      // Whoever uses an app does it themselves.
      return usedAppOf(entry.wake) === null
        ? { kind: "for_user", id, ...reading }
        : { kind: "own", id, at: reading.at, key: null }
    }
    case "quiet_runs": {
      const at = latestOf(entry.runs.map(({ wake }) => latestOfWake(wake)))
      return entry.of.kind === "app"
        ? { kind: "own", id, at, key: null }
        : { kind: "for_user", id, at, readTo: at }
    }
    default:
      return { kind: "other", id, at: null }
  }
}

function readingOf(wake: Wake) {
  const at = latestOfWake(wake)
  return { at, readTo: wake.isRunning ? latestWordsOf(wake) : at }
}

export function sideItemRow(id: string, item: ThreadItem): ReadRow {
  switch (item.kind) {
    case "user": {
      const { sessionKey, at } = item
      const key = sessionKey?.startsWith(USER_KEY) ? sessionKey.slice(USER_KEY.length) : null
      return { kind: "own", id, at, key: key === null ? null : `send:${key}` }
    }
    case "pending_user":
      return { kind: "own", id, at: null, key: `send:${item.id}` }
    case "answer":
      return { kind: "own", id, at: item.at, key: `answer:${item.inboxItemId}` }
    case "connection":
      return { kind: "other", id, at: item.at }
    default:
      return { kind: "other", id, at: null }
  }
}

export function cardRow({ inboxItemId, createdAt, status }: InboxItem): ReadRow {
  if (status !== "open") {
    const key = `answer:${inboxItemId}`
    return { kind: "own", id: `answered:${inboxItemId}`, at: null, key }
  }
  return { kind: "for_user", id: askEntryId({ inboxItemId }), at: createdAt, readTo: createdAt }
}

/** Where what is new begins: before that row, or on the day mark that already stands there. */
export interface NewLine {
  readonly rowId: string
  readonly onDay: boolean
}

export function newLineOf(rows: readonly ReadRow[], seenAt: number | null): NewLine | null {
  if (seenAt === null || rows.every(({ at }) => at === null)) return null
  const lastRead = rows.findLastIndex(({ at }) => at !== null && at <= seenAt)
  const first = rows.findIndex(
    ({ kind, at }, index) => kind === "for_user" && (at === null ? index > lastRead : at > seenAt)
  )
  if (first === -1) return null
  const before = rows[first - 1]
  if (before?.kind === "day") return { rowId: before.id, onDay: true }
  return { rowId: rows[first]!.id, onDay: false }
}
