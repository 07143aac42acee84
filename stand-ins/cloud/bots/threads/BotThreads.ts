/*
 * Keeps what is said in bots' threads as a row of sessions per thread, and lets others follow it
 * live or page back. `begin` works out a whole turn at once and stores it as a timeline, and
 * readers see as much of it as the clock has reached. `thread/…` holds the session ids, oldest
 * first, and `session/…` a session itself. A write emits the thread's id, so that a waiting
 * `follow` can look again, while `nextAfter` tells when a timeline moves by itself.
 */
import { randomUUID } from "node:crypto"
import type { EventEmitter } from "node:events"
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { BotEvent, BotEvents } from "#shared/records/bots/BotEvent.ts"
import type {
  OlderMessagesPage,
  ThreadPatchBatch,
  ThreadReplay
} from "#shared/service/bots/threads.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"
import type { TrackedEvent } from "#shared/service/ContractRouter.ts"
import { atOnce, slowed } from "../../answers/Beat.ts"
import type { Clock } from "../../base/Clock.ts"
import type { CloudData } from "../../base/CloudData.ts"
import { SessionTimeline, type StoredTimeline } from "../../coding/sessions/SessionTimeline.ts"
import { emptyState, makeAnswer, makeQuestion } from "../../coding/turns/makeMessages.ts"
import { TurnWriter } from "../../coding/turns/TurnWriter.ts"

/** What wakes a bot in one of its threads, and what it does about it. */
export interface BotTurn {
  readonly threadId: string
  /** Milliseconds since the epoch. */
  readonly at: number
  /** Of the message that wakes it. */
  readonly key?: string
  /** What somebody says. An event says nothing. */
  readonly text?: string
  /**
   * Kept under the key of the message, which is how `marksOf` finds them again.
   */
  readonly events?: readonly BotEvent[]
  /** Nothing, as long as it can't. */
  readonly does?: ((turn: TurnWriter) => unknown) | undefined
  /** Calls that it decides against, by the name of their tool. */
  readonly skips?: readonly string[]
}

/** One coding session of a thread. */
interface StoredBotSession {
  readonly id: string
  readonly timeline: StoredTimeline
  readonly botEvents: BotEvents
  readonly skippedToolCalls: readonly string[]
}

/**
 * The same session with a timeline that can be asked for its state at a time. `#open` and `#write`
 * turn one form into the other.
 */
interface OpenSession extends Omit<StoredBotSession, "timeline"> {
  readonly timeline: SessionTimeline
}

/** A thread begins another session behind so many messages. */
const maxMessages = 400
/** What a follower begins with. */
const replayedMessages = 40

/** What is said and done in the threads of one person's bots. */
export class BotThreads {
  readonly #data: CloudData
  /** Tells, by the thread's id, that there is more. */
  readonly #changes: EventEmitter<Record<string, []>>
  readonly #clock: Clock
  /**
   * Asked anew for each turn. A turn that has begun keeps the pace it was stored with.
   */
  readonly #timesLonger: () => number

  constructor(
    data: CloudData,
    changes: EventEmitter<Record<string, []>>,
    clock: Clock,
    timesLonger: () => number
  ) {
    this.#data = data
    this.#changes = changes
    this.#clock = clock
    this.#timesLonger = timesLonger
  }

  /**
   * Adds a message and, if `does` is given, the bot's answer to it. `does` runs to its end right
   * here, before any time passes: the writer collects beats, and the timeline spreads them out
   * afterwards.
   */
  begin({
    threadId,
    at,
    key = randomUUID(),
    text = "",
    events = [],
    does,
    skips = []
  }: BotTurn): void {
    const session = this.#toWriteIn(threadId)
    // Whoever speaks in the middle of a turn hurries it.
    const before = session.timeline.stateAt(Infinity)
    const contentChunks = text === "" ? [] : [{ type: "text" as const, text }]
    // `at` may lie ahead of the clock, and a question must not be dated later than now.
    const question = makeQuestion(
      before,
      session.id,
      { contentChunks, idempotencyKey: key },
      Math.min(at, this.#clock.now())
    )
    // Builds a new object instead of adding to the old one, as a follower compares with the
    // session it was last told of.
    const botEvents =
      events.length === 0 ? session.botEvents : { ...session.botEvents, [key]: [...events] }
    // Without `does` only the question is added: no answer, no active turn and no plan.
    if (!does) {
      const state = { ...before, messages: [...before.messages, question] }
      this.#write(threadId, {
        ...session,
        botEvents,
        timeline: session.timeline.change(state, at, null)
      })
      return
    }
    const state: CodeSessionState = {
      ...before,
      status: "running",
      messages: [...before.messages, question, makeAnswer(question, at)],
      activeTurn: { id: question.turnId!, queueItemId: null, pendingSteerMessageIds: [] }
    }
    const writer = new TurnWriter(state.messages, at)
    does(writer)
    const beats = writer.finish()
    const timesLonger = this.#timesLonger()
    // A factor of 0 means no waiting at all, so the beats are put at once instead of being
    // stretched.
    const plan = {
      startedAt: at,
      beats: timesLonger === 0 ? atOnce(beats) : slowed(beats, timesLonger)
    }
    const timeline = session.timeline.change(state, at, plan)
    // Looks at the end of the timeline, where the last message is the finished answer, and so
    // knows the skipped calls before their beats are due.
    const skipped = callsOf(timeline.stateAt(Infinity).messages.at(-1)!, skips)
    this.#write(threadId, {
      ...session,
      botEvents,
      timeline,
      skippedToolCalls: [...session.skippedToolCalls, ...skipped]
    })
  }

  /** The thread goes on in another session. */
  moveOn(threadId: string): void {
    // The old session stays in the list and can be reached through `previousSessionId`.
    this.#create(threadId)
  }

  /** When something happens next in this thread. */
  nextAfter(threadId: string, now: number): number {
    // Only the newest session counts. Infinity says that nothing is due, also for a thread without
    // a session.
    return this.#newest(threadId)?.timeline.nextAfter(now) ?? Infinity
  }

  /** All that happens in a thread. `wait` ends when something may have. */
  async *follow(
    threadId: string,
    wait: () => Promise<void>,
    gone: AbortSignal
  ): AsyncGenerator<TrackedEvent<ThreadReplay | ThreadPatchBatch>> {
    // `followed` is the session last sent, `seen` the place in its timeline, and `told` the
    // session as it was then, to find newer marks.
    let followed: string | null = null
    let seen = ""
    let told: OpenSession | null = null
    while (!gone.aborted) {
      // Following a thread that has no session yet creates one, so there is always something to
      // replay.
      const session = this.#newest(threadId) ?? this.#create(threadId)
      const now = this.#clock.now()
      // A new session has a timeline of its own, so `seen` means nothing there and the whole is
      // sent again. The same happens in the first round, and when `since` gives null.
      const missed = session.id === followed ? session.timeline.since(seen, now) : null
      if (missed === null) {
        const whole = session.timeline.wholeAt(now)
        seen = whole.id
        yield { id: `${session.id}:${seen}`, data: this.#replay(threadId, session, now) }
      } else if (missed || hasMoreMarks(session, told)) {
        seen = missed?.id ?? seen
        const data: ThreadPatchBatch = {
          patches: missed?.data ?? [],
          botEvents: newEvents(session.botEvents, told?.botEvents ?? {}),
          skippedToolCalls: session.skippedToolCalls.slice(told?.skippedToolCalls.length)
        }
        yield { id: `${session.id}:${seen}`, data }
      }
      followed = session.id
      told = session
      // `gone` is looked at only between two rounds, so `wait` has to end for the loop to stop.
      await wait()
    }
  }

  /** Null when there is no such session or message. */
  older(
    threadId: string,
    sessionId: string | null,
    beforeMessageId: string | null,
    limit: number
  ): OlderMessagesPage | null {
    // The session must belong to this thread, so the id of another thread's session gives null.
    const ids = this.#idsOf(threadId)
    const session = this.#open(sessionId ?? ids.at(-1) ?? "")
    if (!session || !ids.includes(session.id)) return null
    const { messages } = session.timeline.stateAt(this.#clock.now())
    // The message named is itself left out. Of 100 messages with a limit of 40, the first page
    // holds the indices 60 to 99. Asking before the message at 60 gives 20 to 59, and before the
    // one at 20 gives 0 to 19, now with the previous session's id.
    const end =
      beforeMessageId === null
        ? messages.length
        : messages.findIndex(({ id }) => id === beforeMessageId)
    if (end === -1) return null
    const firstIndex = Math.max(0, end - limit)
    const page = messages.slice(firstIndex, end)
    return {
      sessionId: session.id,
      firstIndex,
      messages: page,
      ...marksOf(session, page),
      previousSessionId: firstIndex === 0 ? this.#previousOf(threadId, session.id) : null
    }
  }

  /**
   * Sends the newest 40 messages as one patch that replaces the whole state. With 100 messages
   * `firstIndex` is 60, and the previous session is named only when nothing was cut off.
   */
  #replay(threadId: string, session: OpenSession, now: number): ThreadReplay {
    const state = session.timeline.stateAt(now)
    const firstIndex = Math.max(0, state.messages.length - replayedMessages)
    const messages = state.messages.slice(firstIndex)
    const patch: StatePatch<CodeSessionState> = {
      op: "replace",
      path: "/",
      value: { ...state, messages }
    }
    return {
      firstIndex,
      patches: [patch],
      ...marksOf(session, messages),
      ...(firstIndex === 0 && { previousSessionId: this.#previousOf(threadId, session.id) })
    }
  }

  #toWriteIn(threadId: string): OpenSession {
    const newest = this.#newest(threadId)
    // Checked before writing, so a session can end slightly above the limit: at 399 it still takes
    // a question and its answer, and the next turn begins another.
    const isFull = newest && newest.timeline.stored.state.messages.length >= maxMessages
    return newest && !isFull ? newest : this.#create(threadId)
  }

  #newest(threadId: string): OpenSession | null {
    return this.#open(this.#idsOf(threadId).at(-1) ?? "")
  }

  #create(threadId: string): OpenSession {
    const session: OpenSession = {
      id: randomUUID(),
      timeline: SessionTimeline.begin(emptyState),
      botEvents: {},
      skippedToolCalls: []
    }
    // List and session are written together, so the list doesn't name a session that isn't stored.
    // The new id goes last, as `#newest` and `#previousOf` rely on that order.
    this.#data.atOnce(() => {
      this.#data.write(`thread/${threadId}`, [...this.#idsOf(threadId), session.id])
      this.#write(threadId, session)
    })
    return session
  }

  #idsOf(threadId: string): readonly string[] {
    return this.#data.read<readonly string[]>(`thread/${threadId}`, [])
  }

  #previousOf(threadId: string, sessionId: string): string | null {
    const ids = this.#idsOf(threadId)
    // For the first session the index is -1, which finds nothing and gives null.
    return ids[ids.indexOf(sessionId) - 1] ?? null
  }

  #open(sessionId: string): OpenSession | null {
    const stored = this.#data.read<StoredBotSession | null>(`session/${sessionId}`, null)
    return stored && { ...stored, timeline: new SessionTimeline(stored.timeline) }
  }

  /**
   * Emits after writing, so whoever is woken reads the new state.
   */
  #write(threadId: string, session: OpenSession): void {
    this.#data.write(`session/${session.id}`, { ...session, timeline: session.timeline.stored })
    this.#changes.emit(threadId)
  }
}

/** What belongs to these messages alone. */
function marksOf(
  { botEvents, skippedToolCalls }: OpenSession,
  messages: readonly CodeSessionMessage[]
): Pick<OlderMessagesPage, "botEvents" | "skippedToolCalls"> {
  const keys = new Set(messages.map(({ idempotencyKey }) => idempotencyKey))
  const calls = new Set(messages.flatMap((message) => callsOf(message)))
  return {
    botEvents: Object.fromEntries(Object.entries(botEvents).filter(([key]) => keys.has(key))),
    skippedToolCalls: skippedToolCalls.filter((id) => calls.has(id))
  }
}

/**
 * Without `names` it returns all calls, but with an empty list none, so a turn that skips nothing
 * adds no ids.
 */
const callsOf = ({ contentChunks }: CodeSessionMessage, names?: readonly string[]): string[] =>
  contentChunks.flatMap((chunk) =>
    chunk.type === "tool_call" && (!names || names.includes(chunk.name)) ? [chunk.id] : []
  )

/**
 * Comparing the counts is enough, as `begin` adds marks to a session and takes none away.
 */
const hasMoreMarks = (session: OpenSession, told: OpenSession | null): boolean =>
  Object.keys(session.botEvents).length !== Object.keys(told?.botEvents ?? {}).length ||
  session.skippedToolCalls.length !== told?.skippedToolCalls.length

/** Events of a message never change once it is there. */
const newEvents = (events: BotEvents, told: BotEvents): BotEvents =>
  Object.fromEntries(Object.entries(events).filter(([key]) => !Object.hasOwn(told, key)))
