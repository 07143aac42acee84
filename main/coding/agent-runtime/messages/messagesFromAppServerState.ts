/*
 * Builds the transcript of a session: for each display turn its question, if there is one, and an
 * answer, if there is something to tell. The ordered entries are divided into display turns and
 * read once, which sorts them into questions, output and chunks. Then the running status, errors
 * and hook stops of the runtime's turns are laid over the display turns in which those end.
 * Messages and chunks of entries come from caches, while answers are made on each call.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { turnsWithinHistory } from "../history/turnsOfWindow.ts"
import { isoTime } from "../records/isoTime.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { isAssistantOutputEntry } from "./assistantOutput.ts"
import { createCodeTurnAssigner } from "./createCodeTurnAssigner.ts"
import type { Entry, EntryOf } from "./Entry.ts"
import { entryChunks } from "./entryChunks.ts"
import { memoizedMessage } from "./messageFromAppServerMessage.ts"
import { goalNotice, resolveGoalNoticeDisplayTurnId } from "./notices/goalNotice.ts"
import { orderedHistoryEntries } from "./notices/orderedHistoryEntries.ts"
import { reconstructDisplayTurns } from "./reconstructDisplayTurns.ts"
import { replacedRetriedDraftIds } from "./replacedRetriedDraftIds.ts"
import { effectIdsAwaitingApproval } from "./tools/effectIdsAwaitingApproval.ts"

export type TranscriptState = Pick<
  AppServerPublicState,
  "session" | "history" | "turns" | "hookNotices"
>

/** A question with its answer. */
interface DisplayTurn {
  readonly turn: number
  question?: EntryOf<"message">
  /** What the agent has written and done, the oldest first. */
  readonly output: Entry[]
  /**
   * Can hold more than the output accounts for: a goal notice adds a chunk here but no output
   * entry.
   */
  readonly chunks: ContentChunk[]
}

/** The transcript of a session as far as its state reaches back, or from a turn on. The oldest comes first. */
export function messagesFromAppServerState(
  state: TranscriptState,
  codeSessionId: string = state.session.id,
  fromTurn = -Infinity
): CodeSessionMessage[] {
  const { status, retriedTurnIds } = state.session
  const turns = turnsWithinHistory(state)
  const reconstructed = reconstructDisplayTurns(orderedHistoryEntries(state))
  const displayTurns = readDisplayTurns(reconstructed, turns)

  // One turn of the runtime can spread over several display turns, as when a steer splits it; this
  // finds the last of them.
  const lastOf = (turnId: string | undefined) =>
    turnId === undefined
      ? undefined
      : displayTurns.get(reconstructed.displayTurnIdsByAppServerTurn.get(turnId) ?? "")
  const active = status.type === "running" ? lastOf(status.activeTurnId) : undefined
  // The error of a retried turn is left out, but a stop by a hook counts either way. The keys are
  // the display turn objects themselves, so the lookup below relies on identity.
  const ends = new Map(
    turns
      .filter(({ id, error, hookStop }) => (error && !retriedTurnIds.includes(id)) || hookStop)
      .map((turn) => [lastOf(turn.id), turn])
  )
  // Cut only after all has been read, since a number can depend on the turns before. Two turns
  // that begin in millisecond 5 get 5000 and 5001; read alone, the second would become 5000.
  const shown = [...displayTurns.values()].filter(({ turn }) => turn >= fromTurn)
  return shown
    .flatMap((displayTurn) => [
      displayTurn.question &&
        memoizedMessage(displayTurn.question, displayTurn.turn, codeSessionId),
      makeAnswer(displayTurn, {
        codeSessionId,
        isGenerating: displayTurn === active,
        end: ends.get(displayTurn)
      })
    ])
    .filter((message) => message !== undefined)
}

/** In which turn of the transcript each entry stands, by the entry's id. */
export function entryTurnsFromAppServerState(state: TranscriptState): ReadonlyMap<string, number> {
  // The first entry of a display turn sets its number, and later entries get the same one back
  // from the assigner.
  const { entries } = reconstructDisplayTurns(orderedHistoryEntries(state))
  const assignTurn = createCodeTurnAssigner()
  return new Map(
    entries.map(({ entry, displayTurnId }) => [
      entry.id,
      assignTurn(displayTurnId, entry.createdAt)
    ])
  )
}

function readDisplayTurns(
  reconstructed: ReturnType<typeof reconstructDisplayTurns>,
  turns: AppServerPublicState["turns"]
): ReadonlyMap<string, DisplayTurn> {
  const { entries } = reconstructed
  const assignTurn = createCodeTurnAssigner()
  const replaced = replacedRetriedDraftIds(entries, turns)
  const awaitingApproval = effectIdsAwaitingApproval(entries.map(({ entry }) => entry))
  const displayTurns = new Map<string, DisplayTurn>()
  // The entry that first asks for a display turn gives it its time, and the map keeps the turns in
  // the order in which they were made.
  const displayTurnOf = (id: string, { createdAt }: Entry): DisplayTurn => {
    const known = displayTurns.get(id)
    if (known) return known
    const made = { turn: assignTurn(id, createdAt), output: [], chunks: [] }
    displayTurns.set(id, made)
    return made
  }
  for (const [index, { entry, displayTurnId }] of entries.entries()) {
    const displayTurn = displayTurnOf(displayTurnId, entry)
    // Skipped only after the display turn was made, so a turn whose draft is dropped can still
    // show an error.
    if (replaced.has(entry.id)) continue
    if (entry.type === "message" && entry.role === "user") {
      // A further user message in the same display turn takes the place of the one before.
      displayTurn.question = entry
      continue
    }
    const goal = goalNotice(entry)
    if (goal) {
      // The notice may belong to another display turn than the one it stands in. Its chunk goes
      // behind what that turn has gathered so far.
      const id = resolveGoalNoticeDisplayTurnId(reconstructed, index, entry, goal, displayTurnId)
      displayTurnOf(id, entry).chunks.push(goal.chunk)
      continue
    }
    if (isAssistantOutputEntry(entry)) displayTurn.output.push(entry)
    // Chunks are taken from entries that do not count as output too, such as the lines of hooks.
    displayTurn.chunks.push(...entryChunks(entry, displayTurn.turn, awaitingApproval.has(entry.id)))
  }
  return displayTurns
}

/** None while there is nothing to show. */
function makeAnswer(
  { question, turn, output, chunks }: DisplayTurn,
  {
    codeSessionId,
    isGenerating,
    end
  }: {
    readonly codeSessionId: string
    readonly isGenerating: boolean
    /** The runtime's turn, when an error or a hook has ended it here. */
    readonly end: AppServerPublicState["turns"][number] | undefined
  }
): CodeSessionMessage | undefined {
  // An error or a stop by a hook is told even when the agent has shown nothing.
  if (chunks.length === 0 && !end) return undefined
  const first = output[0]
  const last = output.at(-1)
  // The question's id comes first because it is there before any output: the answer to "q" is
  // "answer:q" from its first chunk to its last. The turn's number serves when there is neither
  // question nor output.
  const id = question?.id ?? first?.id ?? String(turn)
  // Without output, the time is the start of the turn that ended here; without either, the answer
  // has no time.
  const createdAt = first?.createdAt ?? end?.startedAt
  return {
    id: `answer:${id}`,
    sessionId: codeSessionId,
    role: "assistant",
    turn,
    status: isGenerating ? "generating" : "complete",
    contentChunks: chunks,
    ...(createdAt !== undefined && { createdAt: isoTime(createdAt) }),
    ...(end?.error && {
      turnError: { message: end.error.message, code: end.error.code },
      turnId: end.id
    }),
    ...(end?.hookStop && { turnHookStop: end.hookStop }),
    ...(last && !isGenerating && { forkEntryId: last.id })
  }
}
