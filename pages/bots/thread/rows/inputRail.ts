import { failureWords } from "../words/failureWords.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import { botLinkOfHref, linksOf } from "./links.ts"
import { previewText } from "./previewText.ts"
import type { ThreadEntry, Wake } from "./Wake.ts"
import { startedWorkerOf, type Workers } from "./workers.ts"

export interface RailTurn {
  readonly id: string
  readonly hasUserMessage: boolean
  readonly hasThread: boolean
  readonly preview: string
}

/** The turns that can be jumped to, and the one that the open thread beside belongs to. */
export interface InputRailModel {
  readonly selectedTurnId: string | null
  readonly turns: readonly RailTurn[]
}

export function inputRailModel(
  entries: readonly ThreadEntry[],
  botName: string,
  workers: Workers | null,
  copy: ThreadCopy
): InputRailModel {
  const wakes = entries.filter((entry) => entry.kind === "wake" || entry.kind === "ended")
  const selected = workers === null ? null : wakeOfActive(wakes, workers)
  return {
    selectedTurnId: selected?.id ?? null,
    turns: wakes
      .filter((entry) => entry.wake.hasUserMessage || entry === selected)
      .map((entry) => readTurn(entry, botName, copy))
  }
}

type OneWake = Extract<ThreadEntry, { readonly wake: Wake }>

/** That has begun the thread which is open beside this one, or has spoken of it last. */
function wakeOfActive(wakes: readonly OneWake[], workers: Workers): OneWake | null {
  if (workers.activeThreadId === null) return null
  const threads = wakes.map(({ wake }) => wakeThreads(wake, workers))
  const begun = threads.findIndex(({ hasActiveHandoff }) => hasActiveHandoff)
  const at = begun === -1 ? threads.findLastIndex(({ hasActiveLink }) => hasActiveLink) : begun
  return wakes[at] ?? null
}

interface ReadTurn {
  readonly botName: string
  readonly copy: ThreadCopy
  readonly turn: RailTurn
}

/** Each piece of an answer comes with all wakes before it: they are read once. */
const readTurns = new WeakMap<OneWake, ReadTurn>()

function readTurn(entry: OneWake, botName: string, copy: ThreadCopy): RailTurn {
  const known = readTurns.get(entry)
  if (known?.botName === botName && known.copy === copy) return known.turn
  const { id, wake } = entry
  const { hasThread, handoffTitle } = wakeThreads(wake, null)
  const turn = {
    id,
    hasUserMessage: wake.hasUserMessage,
    hasThread,
    preview: wakePreview(wake, botName, handoffTitle, copy)
  }
  readTurns.set(entry, { botName, copy, turn })
  return turn
}

/** What a wake has to do with other threads. */
export function wakeThreads({ replies, handoffs }: Wake, workers: Workers | null) {
  const all = [...replies.flatMap((reply) => reply.handoffs), ...handoffs]
  const references = replies.flatMap(({ text }) =>
    linksOf(text).flatMap((href) => {
      const link = botLinkOfHref(href)
      return link?.kind === "thread" ? [link.reference] : []
    })
  )
  const activeId = workers?.activeThreadId ?? null
  const isActive = (worker: { readonly id: string } | null): boolean =>
    activeId !== null && worker?.id === activeId
  return {
    handoffTitle: all[0]?.title ?? null,
    hasThread: references.length > 0 || all.some(({ threadId }) => threadId !== undefined),
    hasActiveHandoff: all.some((handoff) => isActive(startedWorkerOf(handoff, workers))),
    hasActiveLink: references.some((reference) =>
      isActive(resolveWorkerReference(reference, workers))
    )
  }
}

/** A link names a thread by its id or its handle. */
export const resolveWorkerReference = (reference: string, workers: Workers | null) =>
  workers?.byId(reference) ?? workers?.byHandle(reference) ?? null

export function wakePreview(
  { replies, writtenPaths, failure, isRunning }: Wake,
  botName: string,
  handoffTitle: string | null,
  copy: ThreadCopy
): string {
  const said = replies
    // What is still written would be another line with each word.
    .filter(({ isStreaming }) => !isStreaming)
    .map(({ text }) => firstLine(previewText(text)))
    .find((line) => line !== "")
  return (
    said ??
    handoffTitle ??
    writtenPaths[0] ??
    (failure ? failureWords(failure, botName, copy).title : null) ??
    (isRunning ? copy.working : copy.trace.earlierSteps)
  )
}

const firstLine = (text: string): string => text.trim().split("\n", 1)[0]!
