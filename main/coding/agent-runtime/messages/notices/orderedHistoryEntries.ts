import { holdsOlderHistory } from "../../history/turnsOfWindow.ts"
import type { AppServerPublicState } from "../../replica/ReplicaState.ts"
import type { Entry } from "../Entry.ts"
import { isAgentHookLine, toolHookLineDetail } from "./hookLines.ts"

type Entries = readonly Entry[]

/** The history as it is shown: each hook line beside what it is about. */
export function orderedHistoryEntries(
  state: Pick<AppServerPublicState, "history" | "hookNotices">
): Entries {
  const { history, hookNotices = [] } = state
  const entries = withHookNotices(history.entries, hookNotices, holdsOlderHistory(state))
  return withAgentHookLinesInTheirTurn(withToolHookLinesBesideTheirTools(entries))
}

/** Lays notices that only this process has heard among the entries, by their times. */
export function withHookNotices(
  entries: Entries,
  hookNotices: Entries,
  hasOlderHistory: boolean
): Entries {
  if (hookNotices.length === 0) return entries
  const merged = [...entries]
  const oldest = entries[0]?.createdAt ?? -Infinity
  for (const notice of hookNotices) {
    if (hasOlderHistory && notice.createdAt < oldest) continue
    const newer = merged.findIndex(({ createdAt }) => createdAt > notice.createdAt)
    if (newer === -1) {
      merged.push(notice)
      continue
    }
    const place = pastNotices(merged, newer)
    // What comes right before a question belongs to the turn that the question opens.
    const isBeforeQuestion = isUserMessage(merged[place])
    const at = isBeforeQuestion ? pastEarlierLines(merged, place + 1, notice.createdAt) : place
    merged.splice(at, 0, notice)
  }
  return merged
}

export function withToolHookLinesBesideTheirTools(entries: Entries): Entries {
  /** By the place of the tool. */
  const before = new Map<number, Entry[]>()
  const after = new Map<number, Entry[]>()
  const moved = new Set<number>()
  for (const [index, entry] of entries.entries()) {
    const line = toolHookLineDetail(entry)
    if (!line) continue
    const isFirst = line.scope === "pre_tool"
    const tool = findTool(entries, index, line.toolCallId, isFirst ? 1 : -1)
    if (tool === undefined) continue
    const group = isFirst ? before : after
    group.set(tool, [...(group.get(tool) ?? []), entry])
    moved.add(index)
  }
  if (moved.size === 0) return entries
  return entries.flatMap((entry, index) =>
    moved.has(index) ? [] : [...(before.get(index) ?? []), entry, ...(after.get(index) ?? [])]
  )
}

/** Looks no further than the next message. */
function findTool(
  entries: Entries,
  from: number,
  toolCallId: string,
  step: 1 | -1
): number | undefined {
  for (let index = from + step; index >= 0 && index < entries.length; index += step) {
    const entry = entries[index]!
    if (entry.type === "message") return undefined
    if (entry.type === "effect" && entry.toolCallId === toolCallId) return index
  }
  return undefined
}

/** A line about the agent that was written right before the question of its turn stands after it. */
export function withAgentHookLinesInTheirTurn(entries: Entries): Entries {
  let ordered: Entry[] | undefined
  for (let index = entries.length - 1; index >= 0; index--) {
    const list = ordered ?? entries
    const line = list[index]!
    if (!isAgentHookLine(line)) continue
    const question = pastNotices(list, index + 1)
    if (!isUserMessage(list[question]) || isOfAnotherTurn(line, list[question])) continue
    const place = pastEarlierLines(list, question + 1, line.createdAt, isAgentHookLine)
    ordered ??= [...entries]
    ordered.splice(place, 0, line)
    ordered.splice(index, 1)
  }
  return ordered ?? entries
}

const isOfAnotherTurn = (line: Entry, message: Entry | undefined): boolean =>
  line.turnId !== undefined && message?.turnId !== undefined && line.turnId !== message.turnId

const isUserMessage = (entry: Entry | undefined): boolean =>
  entry?.type === "message" && entry.role === "user"

const isNotice = (entry: Entry): boolean => entry.type === "notice"

function pastNotices(entries: Entries, from: number): number {
  let index = from
  while (index < entries.length && isNotice(entries[index]!)) index++
  return index
}

/** Past the lines that follow and are not newer. Of two of the same time, the one that is there stays first. */
function pastEarlierLines(
  entries: Entries,
  from: number,
  createdAt: number,
  isLine: (entry: Entry) => boolean = isNotice
): number {
  let index = from
  while (
    index < entries.length &&
    isLine(entries[index]!) &&
    entries[index]!.createdAt <= createdAt
  ) {
    index++
  }
  return index
}
