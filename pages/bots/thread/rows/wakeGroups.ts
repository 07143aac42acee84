import { rowReasons } from "../events/eventRows.ts"
import type { WakeReason } from "../events/typedViews.ts"
import { isOskaItem, type OskaItem, type ThreadItem } from "../items/ThreadItem.ts"
import type { WakeGroup } from "./Wake.ts"

/** Everything that the bot does belongs to what has woken it last. */
export function toWakeItems(items: readonly ThreadItem[]): readonly WakeGroup[] {
  const groups: { entry: ThreadItem[]; oska: OskaItem[] }[] = []
  for (const item of items) {
    const group = groups.at(-1)
    if (isOskaItem(item)) {
      if (group) group.oska.push(item)
      else groups.push({ entry: [], oska: [item] })
      continue
    }
    const before = group?.entry.at(-1)
    const isMore = before && group!.oska.length === 0 && entryOf(before) === entryOf(item)
    if (isMore) group!.entry.push(item)
    else groups.push({ entry: [item], oska: [] })
  }
  return groups
}

/** What belongs together when nothing came between: several messages, or several reports. */
function entryOf(item: ThreadItem): string {
  switch (item.kind) {
    case "user":
    case "pending_user":
      return "user"
    case "result":
      return "result"
    case "schedule_fired":
    case "trigger_fired":
      return `${item.kind} ${item.name}`
    case "event":
      return rowReasons(item.row).some(({ kind }) => kind === "result") ? "result" : item.kind
    default:
      return item.id
  }
}

export function reasonsOf(item: ThreadItem): readonly WakeReason[] {
  switch (item.kind) {
    case "result":
      return [{ kind: "result", handle: item.handle, title: item.title, outcome: item.outcome }]
    case "schedule_fired":
      return [{ kind: "routine", name: item.name }]
    case "trigger_fired":
      return [{ kind: "trigger", name: item.name }]
    case "event":
      return rowReasons(item.row)
    default:
      return []
  }
}

/** What other threads have reported there, and when. Null when none has. */
export function endedOf(
  entry: readonly ThreadItem[]
): { readonly why: WakeReason; readonly at: number | null } | null {
  const ending = entry.filter((item) => reasonsOf(item).some(({ kind }) => kind === "result"))
  const [first] = ending
  const why = ending.flatMap(reasonsOf).find(({ kind }) => kind === "result")
  return first && why ? { why, at: "at" in first ? first.at : null } : null
}
