/*
 * Keeps the repeating prompts of a session in its record and begins a turn when one falls due.
 * Changes to the list go through one write, which also sets the single timer anew for the earliest
 * time. The timer sends nothing itself: it asks the session to go on, which comes back to beginDue
 * only if no turn is under way and the queue has nothing to begin. So a prompt may start later
 * than its time.
 */
import { randomUUID } from "node:crypto"
import type { AppServerLoop } from "#shared/desktop/agent-runtime/sessions.ts"
import { nextCronTime } from "#shared/service/code/nextCronTime.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { LiveSession } from "./LiveSession.ts"

type LoopSchedule = Pick<AppServerLoop, "prompt" | "intervalSeconds" | "cron">

/** A timer takes no longer time. */
const MAX_TIMER_MS = 2 ** 31 - 1

/** The prompts of a session that come again by themselves. */
export class Loops {
  readonly #session: LiveSession
  #timer: NodeJS.Timeout | undefined

  constructor(session: LiveSession) {
    this.#session = session
  }

  add(schedule: LoopSchedule): AppServerLoop {
    const { loops } = this.#session.record
    const loop = { id: randomUUID(), ...schedule, nextFireAt: nextTime(schedule, Date.now()) }
    const isSame = (other: AppServerLoop) =>
      other.prompt === loop.prompt &&
      other.cron === loop.cron &&
      other.intervalSeconds === loop.intervalSeconds
    if (loops.some(isSame)) throw new RequestFailed("conflict", "The session has this loop already")
    this.#write([...loops, loop])
    return loop
  }

  change(id: string, changes: Partial<LoopSchedule>): AppServerLoop {
    const old = this.#find(id)
    // Fields not named keep their old values, so going from an interval to a cron needs
    // intervalSeconds set to null in the same change. The next time is counted from now even if
    // only the prompt differs.
    const schedule = { ...old, ...changes }
    const loop = { ...schedule, nextFireAt: nextTime(schedule, Date.now()) }
    this.#write(this.#session.record.loops.map((other) => (other.id === id ? loop : other)))
    return loop
  }

  remove(id: string): AppServerLoop {
    const loop = this.#find(id)
    this.#write(this.#session.record.loops.filter((other) => other.id !== id))
    return loop
  }

  /** Waits for the next one. */
  start(): void {
    clearTimeout(this.#timer)
    const times = this.#session.record.loops.flatMap(({ nextFireAt }) => nextFireAt ?? [])
    if (times.length === 0) return
    // An overdue time gives 0. One 30 days off is 2,592,000,000 ms, above the limit, so the timer
    // fires after about 24.8 days, and beginDue, finding nothing due, sets it again for the rest.
    const delay = Math.min(Math.max(Math.min(...times) - Date.now(), 0), MAX_TIMER_MS)
    this.#timer = setTimeout(() => this.#session.goOn(), delay)
    this.#timer.unref()
  }

  stop(): void {
    clearTimeout(this.#timer)
  }

  /** Sends the prompt of one whose time has come. */
  beginDue(): boolean {
    const now = Date.now()
    const { loops, id: sessionId } = this.#session.record
    const due = loops.find(({ nextFireAt }) => nextFireAt !== null && nextFireAt <= now)
    if (!due) {
      this.start()
      return false
    }
    // Counted from now, not from the time that was due, so missed rounds are not made up: with 60
    // seconds, due at 100,000 and now 400,000, the next is 460,000. It is written before the turn
    // begins, so this round is not found due twice.
    const next = { ...due, nextFireAt: nextTime(due, now) }
    this.#write(loops.map((loop) => (loop.id === due.id ? next : loop)))
    this.#session.beginTurn({
      type: "message",
      role: "user",
      sessionId,
      content: [{ type: "text", text: due.prompt }],
      origin: { kind: "loop", loopId: due.id, firedAt: now }
    })
    return true
  }

  #find(id: string): AppServerLoop {
    const loop = this.#session.record.loops.find((other) => other.id === id)
    if (loop) return loop
    throw new RequestFailed("not_found", "The loop is gone", { reason: "loop_not_found" })
  }

  #write(loops: readonly AppServerLoop[]): void {
    this.#session.change({ loops: [...loops] })
    this.start()
  }
}

function nextTime({ prompt, intervalSeconds, cron }: LoopSchedule, now: number): number {
  if (prompt.trim() === "") throw refuse("A loop needs a prompt")
  // Equal means that both are null or both are set, and either is refused.
  if ((intervalSeconds === null) === (cron === null)) {
    throw refuse("Exactly one of intervalSeconds or cron is required")
  }
  if (intervalSeconds !== null) {
    if (intervalSeconds >= 1) return now + intervalSeconds * 1000
    throw refuse("A loop needs at least a second between two prompts")
  }
  const next = nextCronTime(cron ?? "", now)
  if (next === undefined) throw refuse(`"${cron}" names no time`)
  return next
}

const refuse = (text: string): RequestFailed => new RequestFailed("invalid_params", text)
