import { entryProducesAssistantChunk, isAssistantOutputEntry } from "./assistantOutput.ts"
import type { DisplayTurns } from "./DisplayTurns.ts"
import type { Entry } from "./Entry.ts"

/** Where the answer of one of the runtime's turns stands. */
export interface DisplayState {
  /** The part of the transcript that gets what the agent writes. */
  readonly displayTurnId: string
  /** Of the message that has opened that part. */
  readonly currentSource: string | undefined
  readonly responseStatus: "awaiting_output" | "running" | "completed"
  /** Opened by a steer that came meanwhile: what the agent writes next in answer to it goes there. */
  readonly pendingSteerDisplayTurnId?: string
}

const TURN_STEER = "turn_steer"

export const initialDisplayState = (
  displayTurnId: string,
  source: string | undefined
): DisplayState => ({ displayTurnId, currentSource: source, responseStatus: "awaiting_output" })

/** A steer opens a part of its own at once, unless the agent is still busy with what was asked before. */
export function steerDisplayState(
  current: DisplayState | undefined,
  steerDisplayTurnId: string
): DisplayState {
  const opensNow =
    !current ||
    current.responseStatus === "completed" ||
    (current.currentSource === TURN_STEER && current.responseStatus === "awaiting_output")
  return opensNow
    ? initialDisplayState(steerDisplayTurnId, TURN_STEER)
    : { ...current, pendingSteerDisplayTurnId: steerDisplayTurnId }
}

/**
 * Parts the history into questions with their answers, as people read them. One turn of the runtime can
 * have several: each message that steers it begins another one.
 *
 *     question   text  step ───┐        step  text
 *                        steer ┊
 *     part 1: question, text, step      part 2: steer, step, text
 */
export function reconstructDisplayTurns(history: readonly Entry[]): DisplayTurns {
  const entries: { readonly entry: Entry; readonly displayTurnId: string }[] = []
  const firstDisplayTurnIdsByAppServerTurn = new Map<string, string>()
  const displayTurnIdsByAppServerTurn = new Map<string, string>()
  const responses = new Map<string, Response>()
  let displayTurnId: string | undefined

  const show = (turnId: string | undefined, id: string) => {
    displayTurnId = id
    if (turnId === undefined) return
    displayTurnIdsByAppServerTurn.set(turnId, id)
    if (!firstDisplayTurnIdsByAppServerTurn.has(turnId)) {
      firstDisplayTurnIdsByAppServerTurn.set(turnId, id)
    }
  }

  for (const entry of history) {
    const { id, turnId } = entry
    const response = turnId === undefined ? undefined : responses.get(turnId)
    if (entry.type === "message" && entry.role === "user") {
      const next = response ?? new Response()
      next.hear(id, entry.source, entry.createdAt)
      if (turnId !== undefined) responses.set(turnId, next)
      if (next.state?.displayTurnId === id) show(turnId, id)
      // One that waits is shown by itself, and the answer goes on where it was.
      entries.push({ entry, displayTurnId: id })
      continue
    }
    if (turnId !== undefined && !response) {
      // A turn that no message here has begun, such as one cut by the edge of the history.
      const first = new Response()
      first.hear(`turn:${turnId}`, undefined, entry.createdAt)
      responses.set(turnId, first)
      show(turnId, `turn:${turnId}`)
    }
    const current = turnId === undefined ? undefined : responses.get(turnId)
    current?.write(entry)
    if (current?.state && current.state.displayTurnId !== displayTurnId) {
      show(turnId, current.state.displayTurnId)
    }
    displayTurnId ??= `entry:${id}`
    entries.push({ entry, displayTurnId })
  }
  return { entries, firstDisplayTurnIdsByAppServerTurn, displayTurnIdsByAppServerTurn }
}

/** What one of the runtime's turns has written so far, and where the next goes. */
class Response {
  state: DisplayState | undefined
  #last: Entry | undefined
  /** When all that was begun had ended, in milliseconds since the epoch. */
  #busyUntil = -Infinity

  hear(displayTurnId: string, source: string | undefined, createdAt: number): void {
    if (source !== TURN_STEER) {
      this.state = initialDisplayState(displayTurnId, source)
      return
    }
    const { state } = this
    const isDone = state?.responseStatus === "running" && this.#busyUntil <= createdAt
    this.state = steerDisplayState(
      isDone ? { ...state, responseStatus: "completed" } : state,
      displayTurnId
    )
  }

  write(entry: Entry): void {
    if (!this.state || !isAssistantOutputEntry(entry)) return
    const { pendingSteerDisplayTurnId: steer, responseStatus } = this.state
    if (steer !== undefined && responseStatus !== "awaiting_output" && !this.#goesOnWith(entry)) {
      this.state = initialDisplayState(steer, TURN_STEER)
    }
    if (entryProducesAssistantChunk(entry))
      this.state = { ...this.state, responseStatus: "running" }
    this.#last = entry
    const end = entry.generationStatus === "completed" ? entry.updatedAt : Infinity
    this.#busyUntil = Math.max(this.#busyUntil, end)
  }

  /** The agent thinks, writes, then works. Whatever it begins after its work has ended answers what it has read since. */
  #goesOnWith(entry: Entry): boolean {
    if (entry.createdAt < this.#busyUntil) return true
    const last = this.#last?.type
    return last === "reasoning" || (last === "message" && entry.type !== "message")
  }
}
