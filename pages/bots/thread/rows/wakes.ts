import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import {
  USER_KEY,
  type HandOffItem,
  type OskaItem,
  type ReplyItem,
  type ThreadItem,
  type ToolItem
} from "../items/ThreadItem.ts"
import { linkedDocumentPaths } from "./links.ts"
import type { BrowserVisit, ThreadEntry, Wake, WakeGroup, WakeReply, WakeStep } from "./Wake.ts"
import { endedOf, reasonsOf } from "./wakeGroups.ts"

type SideEntryItem = Extract<ThreadEntry, { readonly kind: "item" }>["item"]

/** More of them are folded. */
const STEPS_SHOWN = 40

/** A thread as blocks: what its user did, and each wake. `isWorking` speaks of the last one. */
export function toThreadEntries(
  groups: readonly WakeGroup[],
  isWorking: boolean
): readonly ThreadEntry[] {
  const last = groups.findLastIndex(isThere)
  return groups.flatMap((group, at) => entriesOfKnown(group, isWorking && at === last))
}

/** The bot doesn't know yet of what is only on its way. */
const isThere = ({ entry, oska }: WakeGroup): boolean =>
  oska.length > 0 || entry.some(({ kind }) => kind !== "pending_user")

interface ReadGroup extends WakeGroup {
  readonly isRunning: boolean
  readonly entries: readonly ThreadEntry[]
}

/** By its first item. A thread grows at its end: all else is read once, and drawn once. */
const readGroups = new WeakMap<ThreadItem, ReadGroup>()

function entriesOfKnown(group: WakeGroup, isRunning: boolean): readonly ThreadEntry[] {
  const first = group.entry[0] ?? group.oska[0]!
  const known = readGroups.get(first)
  const isSame =
    known?.isRunning === isRunning &&
    isSameList(known.entry, group.entry) &&
    isSameList(known.oska, group.oska)
  if (isSame) return known.entries
  const entries = entriesOf(group, isRunning)
  readGroups.set(first, { ...group, isRunning, entries })
  return entries
}

export const isSameList = (some: readonly unknown[], others: readonly unknown[]): boolean =>
  some.length === others.length && some.every((item, at) => item === others[at])

function entriesOf({ entry, oska }: WakeGroup, isRunning: boolean): readonly ThreadEntry[] {
  const sides = entry.filter(isSideItem)
  const own = sides.map((item): ThreadEntry => ({ kind: "item", id: idOf(item), item }))
  // What woke the bot stays the same while it works, and when its thread moves to another session.
  const woken = entry.at(-1)
  const id = woken ? idOf(woken) : oska[0]!.id
  const isTold = entry.some((item) => !isSideItem(item))
  if (oska.length === 0 && !isTold && !isRunning) return own
  const wake = toWake(entry, oska, isRunning)
  const isEnd = oska.length === 0 && endedOf(entry) !== null
  const drafts = oska.flatMap((item): ThreadEntry[] =>
    item.kind === "tool" && item.hired
      ? [{ kind: "draft", id: `draft:${item.id}`, chonk: item.hired }]
      : []
  )
  return [...own, { kind: isEnd ? "ended" : "wake", id: `wake:${id}`, wake }, ...drafts]
}

/** A message keeps its own when it arrives: who looks at it sees nothing happen. */
function idOf(item: ThreadItem): string {
  if (item.kind === "pending_user") return USER_KEY + item.id
  return (item.kind === "user" ? item.sessionKey : null) ?? item.id
}

const isSideItem = (item: ThreadItem): item is SideEntryItem =>
  ["user", "pending_user", "answer", "brief", "connection", "session_failed"].includes(item.kind)

function toWake(entry: readonly ThreadItem[], oska: readonly OskaItem[], isRunning: boolean): Wake {
  const steps = withRetriedCalls(oska.filter(isStep))
  const handoffs = oska.filter((item): item is HandOffItem => item.kind === "handoff")
  const replies = oska.filter((item): item is ReplyItem => item.kind === "reply")
  const last = replies.at(-1)
  const withHandOffs = replies.map((reply) => toReply(reply, reply === last ? handoffs : []))
  const first = entry[0]
  const at = first && "at" in first ? first.at : (oska[0]?.at ?? null)
  const failure = oska.findLast((item) => item.kind === "turn_error") ?? null
  const beforeFailure = failure ? oska.slice(0, oska.indexOf(failure)) : oska
  const written = oska.flatMap((item) => (item.kind === "tool" ? item.writtenPaths : []))
  return {
    at,
    entry,
    earlierSteps: steps.slice(0, -STEPS_SHOWN),
    steps: steps.slice(-STEPS_SHOWN),
    laterSteps: [],
    replies: withHandOffs,
    handoffs: last ? [] : handoffs,
    writtenPaths: [...new Set(written)].filter(isDocumentsPath),
    browsing: browserVisitsOf(steps, { isRunning }),
    failure,
    repliesBeforeFailure: beforeFailure.filter(({ kind }) => kind === "reply").length,
    reasons: entry.flatMap(reasonsOf),
    isRunning,
    hasUserMessage: entry.some(({ kind }) => kind === "user" || kind === "pending_user")
  }
}

const toReply = (reply: ReplyItem, handoffs: readonly HandOffItem[]): WakeReply => ({
  ...reply,
  handoffs
})

/** Calls that didn't work at first, and did when the bot tried them again. */
const withRetriedCalls = (steps: readonly WakeStep[]): readonly WakeStep[] =>
  steps.map((step, place) =>
    step.kind === "tool" &&
    step.status === "failed" &&
    steps.some((later, at) => at > place && isRetryOf(later, step))
      ? { ...step, status: "retried" }
      : step
  )

const isRetryOf = (later: WakeStep, { name, target }: ToolItem): boolean =>
  later.kind === "tool" &&
  later.name === name &&
  later.status === "done" &&
  (target === undefined || target === later.target)

const isStep = (item: OskaItem): item is WakeStep =>
  item.kind === "tool" || item.kind === "handoff" || item.kind === "reasoning"

/** Where the bot's browser has been, each site once, in the order of the first visits. */
export function browserVisitsOf(
  steps: readonly WakeStep[],
  { isRunning }: Pick<Wake, "isRunning">
): readonly BrowserVisit[] {
  const sites = new Set<string>()
  let current: string | null = null
  let [hasBrowsed, isBrowsing] = [false, false]
  for (const step of steps) {
    if (step.kind !== "tool") continue
    isBrowsing = step.browser !== undefined
    if (!step.browser) continue
    hasBrowsed = true
    if (step.browser.site === null) continue
    current = step.browser.site
    sites.add(current)
  }
  if (!hasBrowsed) return []
  const isThereNow = isRunning && isBrowsing
  if (current === null) return [{ site: null, isRunning: isThereNow }]
  return Array.from(sites, (site) => ({ site, isRunning: isThereNow && site === current }))
}

/** A longer answer is no mere "nothing new". */
const QUIET_WORDS_MAX = 140
const LIST_ITEM = /^\s*(?:[-*+]|\d+[.)])\s/m

/** The routine that has woken the bot. Null when something else has, too. */
export function routineOf({ reasons }: Pick<Wake, "reasons">): string | null {
  const names = new Set(reasons.map((why) => (why.kind === "routine" ? why.name : null)))
  const [name = null] = names
  return names.size === 1 ? name : null
}

/** A routine ran, and there is nothing to read about it. */
export const hasQuietOutcome = ({
  reasons,
  isRunning,
  failure,
  earlierSteps,
  steps,
  laterSteps,
  writtenPaths,
  handoffs,
  browsing,
  replies
}: Wake): boolean =>
  routineOf({ reasons }) !== null &&
  !isRunning &&
  !failure &&
  ![...earlierSteps, ...steps, ...laterSteps].some(isForHistory) &&
  writtenPaths.length === 0 &&
  handoffs.length === 0 &&
  browsing.length === 0 &&
  replies.every(
    (reply) =>
      reply.handoffs.length === 0 &&
      linkedDocumentPaths(reply.text).length === 0 &&
      reply.text.trim().length <= QUIET_WORDS_MAX &&
      !LIST_ITEM.test(reply.text)
  )

/** The app that its user has used there, in words, when nothing else happened. */
export function usedAppOf({ entry, isRunning, failure, steps, replies }: Wake): string | null {
  const [first] = entry
  if (first?.kind !== "event" || first.row.kind !== "app_used" || isRunning || failure) return null
  const isAppsOwn =
    entry.every((item) => item.kind === "event" && item.row.title === first.row.title) &&
    steps.every((step) => step.kind === "tool" && step.status === "done") &&
    replies.every(({ text, handoffs }) => text === "" && handoffs.length === 0)
  return isAppsOwn ? first.row.title : null
}

/** It has changed something, or couldn't. */
const isForHistory = (step: WakeStep): boolean =>
  step.kind === "handoff" || (step.kind === "tool" && (!step.isRead || step.status === "failed"))

/** What a running wake does at this moment. */
export type LiveStatus =
  | { readonly kind: "tool"; readonly label: string }
  | {
      readonly kind: "connector"
      readonly connector: NonNullable<Extract<WakeStep, { kind: "tool" }>["connector"]>
    }
  | { readonly kind: "starting"; readonly title: string }
  | { readonly kind: "thinking" }

export function liveOf(
  steps: readonly WakeStep[],
  replies: readonly Pick<WakeReply, "text" | "isStreaming">[],
  handoffs: readonly HandOffItem[],
  isWorking: boolean
): LiveStatus | null {
  const tool = steps.findLast((step) => step.kind === "tool" && step.status === "running")
  if (tool?.kind === "tool") {
    if (tool.connector && !tool.search) return { kind: "connector", connector: tool.connector }
    return { kind: "tool", label: tool.label }
  }
  const starting = handoffs.findLast(({ status }) => status === "running")
  if (starting) return { kind: "starting", title: starting.title }
  const last = replies.at(-1)
  if (last?.isStreaming) return last.text === "" ? { kind: "thinking" } : null
  return isWorking ? { kind: "thinking" } : null
}
