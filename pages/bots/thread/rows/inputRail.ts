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
  const hasActive = workers !== null && workers.activeThreadId !== null
  const candidates = entries.flatMap((entry) => {
    if (entry.kind !== "wake" && entry.kind !== "ended") return []
    const { id, wake } = entry
    if (!wake.hasUserMessage && !hasActive) return []
    return [{ id, wake, threads: wakeThreads(wake, workers) }]
  })
  const selected =
    candidates.find(({ threads }) => threads.hasActiveHandoff) ??
    candidates.findLast(({ threads }) => threads.hasActiveLink)
  return {
    selectedTurnId: selected?.id ?? null,
    turns: candidates
      .filter((candidate) => candidate.wake.hasUserMessage || candidate === selected)
      .map(({ id, wake, threads }) => ({
        id,
        hasUserMessage: wake.hasUserMessage,
        hasThread: threads.hasThread,
        preview: wakePreview(wake, botName, threads.handoffTitle, copy)
      }))
  }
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
  const said = replies.map(({ text }) => firstLine(previewText(text))).find((line) => line !== "")
  return (
    said ??
    handoffTitle ??
    writtenPaths[0] ??
    (failure ? failureWords(failure, botName, copy).title : null) ??
    (isRunning ? copy.working : copy.trace.earlierSteps)
  )
}

const firstLine = (text: string): string => text.trim().split("\n", 1)[0]!
