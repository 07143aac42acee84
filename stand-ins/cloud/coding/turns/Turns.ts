/*
 * Plans turns ahead of time and works out from the clock how far they have come. `#work` lets a
 * `TurnWriter` write down everything up to the end or a question, and stores the beats in the
 * session's timeline together with `restsAt`, the moment they end. `stateOf` then reads the state
 * for now from that timeline. Nothing here sets a timer: `settle` and `goOn` catch up when they
 * are called. New messages, retries and queued items go through `#answer`, while steering, stopped
 * helpers and replies hand `#work` a state that they have prepared.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { MessageContext, UserContentInput } from "#shared/service/code/content.ts"
import type {
  CodeSessionMessage,
  CodeSessionState,
  QueueItem
} from "#shared/service/code/messages.ts"
import type { Goal } from "#shared/service/code/sessions.ts"
import { atOnce, endOfBeats, slowed, type Beat } from "../../answers/Beat.ts"
import type { Clock } from "../../base/Clock.ts"
import type { CodeProjects } from "../projects/CodeProjects.ts"
import { conflict, refusal } from "../refuse.ts"
import type { CodeSessions } from "../sessions/CodeSessions.ts"
import { SessionTimeline } from "../sessions/SessionTimeline.ts"
import type { StoredSession } from "../sessions/StoredSession.ts"
import { endWork } from "./endWork.ts"
import { makeArtifact } from "./makeArtifact.ts"
import { emptyState, makeAnswer, makeQuestion, textOf, type Asked } from "./makeMessages.ts"
import { nextTimeOf } from "./nextTimeOf.ts"
import { chooseTask, findTask, type Order } from "./tasks.ts"
import { TurnWriter } from "./TurnWriter.ts"
import { workplaceOf } from "./workplaces.ts"

/** What a user sends. */
export interface SentMessage {
  readonly sessionId: string
  readonly content: UserContentInput[]
  readonly messageContext?: MessageContext | undefined
  readonly idempotencyKey: string
}

/** So long a new machine takes, at the usual pace. */
export const machineStartMs = 1500

type GoalOrder = Pick<Goal, "objective" | "tokenBudget" | "costBudgetUsd">

/** What the agent does in one person's sessions, and what makes it begin, go on or stop. */
export class Turns {
  /** Whether somebody changes a queued message just now. */
  isHeld = (_queueItemId: string): boolean => false
  readonly #sessions: CodeSessions
  readonly #projects: CodeProjects
  readonly #clock: Clock
  /** How many times longer than usual the agent takes. With 0 its work is done as soon as it begins. */
  readonly #timesLonger: () => number

  constructor(
    sessions: CodeSessions,
    projects: CodeProjects,
    clock: Clock,
    timesLonger: () => number
  ) {
    this.#sessions = sessions
    this.#projects = projects
    this.#clock = clock
    this.#timesLonger = timesLonger
  }

  /** Takes note of what time has brought: turns that have ended, and those that begin then. */
  settle(): void {
    for (const { id, rest } of this.#sessions.takeDue()) {
      // A failed turn pauses the queue before `goOn` looks at it, or the next message would begin
      // straight after the failure.
      if (rest === "failed") this.holdQueue(id, true)
      // What waited began at the time, whether or not somebody was there to see it.
      this.goOn(id, 0)
      this.#sessions.tell(this.#sessions.find(id), "session_updated")
    }
  }

  stateOf(id: string): CodeSessionState {
    return this.#sessions.open(id).stateAt(this.#clock.now())
  }

  /** Refuses what the user may only read. */
  findToChange(id: string): StoredSession {
    const session = this.#sessions.find(id)
    if (session.readOnlyReason === undefined && !session.isArchived) return session
    throw new TRPCError({ code: "FORBIDDEN", message: "This session can only be read." })
  }

  send({ sessionId, content, messageContext, idempotencyKey }: SentMessage): void {
    const session = this.findToChange(sessionId)
    // A turn that waits for the user's answer still counts as active, so a new message is refused
    // then too.
    if (this.stateOf(sessionId).activeTurn) {
      throw refusal("BAD_REQUEST", "turn_running", "The agent is still at work.")
    }
    const asked = { contentChunks: content, messageContext, idempotencyKey }
    this.#begin(session, asked, this.#clock.now())
  }

  /** Begins a session with its first message. */
  create(session: StoredSession, first: Omit<SentMessage, "sessionId">, goal?: GoalOrder): void {
    const { content: contentChunks, messageContext, idempotencyKey } = first
    // `#begin` opens the timeline by session id, so the session has to be stored first. `pursue`
    // comes last and, while the first turn runs, adds the goal without beginning another.
    this.#sessions.write(session, SessionTimeline.begin(emptyState))
    this.#begin(session, { contentChunks, messageContext, idempotencyKey }, this.#clock.now())
    if (goal) this.pursue(session.id, goal)
  }

  /** The agent works until the goal is met. With `before` it goes on with that one. */
  pursue(sessionId: string, { costBudgetUsd, ...order }: GoalOrder, before?: Goal): Goal {
    // Later lines win. `before` keeps its id and what it has used, the new order goes over it, and
    // the goal is active with a fresh revision in either case. `costBudgetUsd` is set apart so
    // that leaving it out keeps the old one: 5 before and none now stays 5.
    const goal: Goal = {
      goalId: randomUUID(),
      tokensUsed: 0,
      timeUsedSeconds: 0,
      ...before,
      ...order,
      ...(costBudgetUsd !== undefined && { costBudgetUsd }),
      status: "active",
      revision: randomUUID()
    }
    const { activeTurn } = this.changeState(sessionId, (state) => ({ ...state, goal }))
    if (!activeTurn) {
      const contentChunks = [{ type: "text" as const, text: goal.objective }]
      this.#begin(this.#sessions.find(sessionId), { contentChunks }, this.#clock.now())
    }
    return goal
  }

  /** Says something to the agent while it works. */
  steer(message: SentMessage & { readonly expectedTurnId: string }): void {
    const { sessionId, content, messageContext, idempotencyKey, expectedTurnId } = message
    const session = this.findToChange(sessionId)
    const now = this.#clock.now()
    const timeline = this.#sessions.open(sessionId)
    const state = timeline.stateAt(now)
    const { activeTurn } = state
    // A turn that has asked something keeps its `activeTurn` although its beats are over, so the
    // id alone isn't enough: past `restsAt` nothing is at work that could be told.
    if (activeTurn?.id !== expectedTurnId || session.restsAt <= now) {
      throw conflict("The turn has gone on without it.")
    }
    const asked = {
      contentChunks: content,
      idempotencyKey,
      messageContext,
      source: "turn_steer",
      turnId: activeTurn.id
    }
    const said = makeQuestion(state, sessionId, asked, now, state.messages.at(-1)!.turn)
    // The answer so far is closed as done, not interrupted, and a second answer follows the new
    // message. `endWork` takes `activeTurn` away, so it's put back with the same id, and the
    // message counts as pending until `hear` empties the list after 800 ms at the usual pace.
    const halted = endWork(state, false)
    const heard: CodeSessionState = {
      ...halted,
      status: "running",
      activeTurn: { ...activeTurn, pendingSteerMessageIds: [said.id] },
      messages: [...halted.messages, said, makeAnswer(said, now)]
    }
    const { test, whole } = workplaceOf(session.projectId)
    this.#work(session, timeline, heard, now, (turn) =>
      turn
        .wait(800)
        .hear()
        .say(`Understood: ${textOf(said).trim()}\n\nI take that into account from here on.`)
        .run(test, { prints: whole })
        .say("Done, with what you said in mind.")
    )
  }

  /** Ends the turn where it is. What waits for its turn goes on waiting. */
  interrupt(sessionId: string): StoredSession {
    const session = this.#sessions.find(sessionId)
    const now = this.#clock.now()
    const timeline = this.#sessions.open(sessionId)
    const state = timeline.stateAt(now)
    if (!state.activeTurn) return session
    const { turnQueue, ...ended } = endWork(state, true)
    const items = turnQueue?.items ?? []
    // Paused, because `goOn` would otherwise begin the next message as soon as it's called. An
    // empty queue is left out altogether.
    const paused = { ...ended, ...(items.length > 0 && { turnQueue: { paused: true, items } }) }
    this.#forgetPullRequests(sessionId, now)
    // `restsAt` becomes now, so the session counts as at rest, and `null` stands where `#work`
    // passes its beats.
    return this.#sessions.write(
      { ...session, restsAt: now, seenAt: now, rest: "idle" },
      timeline.change(paused, now, null)
    )
  }

  /** Ends the sessions of the agent's helpers. The agent goes on without them. */
  stopHelpers(sessionId: string): void {
    const session = this.findToChange(sessionId)
    const now = this.#clock.now()
    const timeline = this.#sessions.open(sessionId)
    const state = timeline.stateAt(now)
    const running = state.subagents.filter(({ status }) => status === "running")
    if (running.length === 0) return
    // Each helper has a session of its own, which is ended first. Below, the status that the
    // parent's state lists for it is brought in line.
    for (const { id } of running) this.interrupt(id)
    const { activeTurn, status } = state
    // `endWork` also ends the agent's own turn, which goes on here. So its status and `activeTurn`
    // are put back, and the last message is generating again, because the writer goes on in it and
    // `finish` completes it.
    const alone = { ...endWork(state, true), status, ...(activeTurn && { activeTurn }) }
    const last: CodeSessionMessage = { ...alone.messages.at(-1)!, status: "generating" }
    const messages = [...alone.messages.slice(0, -1), last]
    this.#work(session, timeline, { ...alone, messages }, now, (turn) =>
      turn.say("My helpers have stopped, so this is what we know until now. Ask me to go on.")
    )
  }

  /** Does a turn again that broke off. */
  retry(sessionId: string, turnId: string): void {
    const session = this.findToChange(sessionId)
    const now = this.#clock.now()
    const timeline = this.#sessions.open(sessionId)
    const state = timeline.stateAt(now)
    const failed = state.messages.at(-1)
    // Only the newest message qualifies, and only with a `turnError`. A session without messages
    // fails the same check.
    if (failed?.turnId !== turnId || !failed.turnError) {
      throw conflict("This turn can't be tried again.")
    }
    // The broken answer goes, which leaves its question as the newest message. `#answer` needs
    // that and takes the turn's id from it, so the retry keeps the id.
    const messages = state.messages.slice(0, -1)
    this.#answer(session, timeline, { ...state, messages }, now, { isRetry: true })
  }

  /** The agent goes on with what it wanted to know. */
  respond(sessionId: string, callbackId: string, answer: CallbackAnswer): void {
    const session = this.findToChange(sessionId)
    const now = this.#clock.now()
    const timeline = this.#sessions.open(sessionId)
    const state = timeline.stateAt(now)
    const isCanceled = "canceled" in answer && answer.canceled
    const result = isCanceled
      ? ({ status: "canceled" } as const)
      : ({ status: "submitted", value: answer } as const)
    // Set while the messages are mapped, so the check has to follow the map. It tells an id that
    // nobody asked from one that is no longer pending, and the two get different refusals.
    let isKnown = false
    const takeAnswer = (message: CodeSessionMessage): CodeSessionMessage => ({
      ...message,
      contentChunks: message.contentChunks.map((chunk) => {
        if (chunk.type !== "task_callback" || chunk.callbackId !== callbackId) return chunk
        isKnown = true
        return { ...chunk, result }
      })
    })
    const messages = state.messages.map(takeAnswer)
    if (!isKnown) throw refusal("NOT_FOUND", "unknown_callback", "Nobody has asked that.")
    if (!state.pendingCallbackIds?.includes(callbackId)) {
      throw conflict("That has been answered already.")
    }
    const answered = { ...state, status: "running" as const, pendingCallbackIds: [], messages }
    const order = this.#orderFor(session, answered)
    // The task was stored by name when the turn began. If it has no `goOn`, nothing more is
    // written and `finish` just closes the turn. A canceled answer gets here as well.
    this.#work(session, timeline, answered, now, (turn) =>
      findTask(session.task).goOn?.(turn, answer, order)
    )
  }

  /** What the state becomes by other hands than the agent's. */
  changeState(
    sessionId: string,
    change: (state: CodeSessionState) => CodeSessionState
  ): CodeSessionState {
    const now = this.#clock.now()
    const timeline = this.#sessions.open(sessionId)
    const changed = change(timeline.stateAt(now))
    this.#sessions.write(this.#sessions.find(sessionId), timeline.change(changed, now))
    return changed
  }

  changeQueue(sessionId: string, change: (items: QueueItem[]) => QueueItem[]): void {
    this.changeState(sessionId, ({ turnQueue, ...state }) => {
      const items = change(turnQueue?.items ?? [])
      // An emptied queue loses its pause, so a message added later isn't held by an old one: a
      // paused queue whose single item is removed ends with `paused` false.
      const paused = Boolean(turnQueue?.paused) && items.length > 0
      return { ...state, turnQueue: { paused, items } }
    })
  }

  /** What waits begins only once somebody wants it to. */
  holdQueue(sessionId: string, paused: boolean): void {
    const { turnQueue } = this.stateOf(sessionId)
    if (!turnQueue?.items.length || turnQueue.paused === paused) return
    this.changeState(sessionId, (state) => ({ ...state, turnQueue: { ...turnQueue, paused } }))
  }

  /** Begins what waits in a session that has come to rest, as of the first moment after `earliest`. */
  goOn(id: string, earliest = this.#clock.now()): void {
    // Goes round again because a turn begun in the past may be over by now. Free since 1000, with
    // turns of 3000 and `earliest` 0, the first message begins at 1000 and the second at 4000.
    for (;;) {
      const session = this.#sessions.find(id)
      const now = this.#clock.now()
      if (session.restsAt > now || session.isArchived) return
      const { activeTurn, goal, turnQueue } = this.stateOf(id)
      if (activeTurn) return
      if (goal?.status === "active") this.#reachGoal(session)
      const freeAt = Math.max(earliest, session.restsAt)
      // The first message alone is looked at, so while it's being edited the ones behind it wait
      // too. The queue goes before loops, but a paused or held one lets a due loop through.
      const [item] = turnQueue?.items ?? []
      const loop = session.loops.find(({ nextFireAt }) => nextFireAt !== null && nextFireAt <= now)
      if (item && !turnQueue?.paused && !this.isHeld(item.queueItemId)) {
        this.#beginQueued(session, item, freeAt)
      } else if (loop) {
        // The next time is worked out from now, not from the time that was due.
        const next = { ...loop, nextFireAt: nextTimeOf(loop, now) }
        const loops = session.loops.map((other) => (other.id === loop.id ? next : other))
        // Not before the session is free and not before the loop is due: due at 5000 and free at
        // 3000 gives 5000, free at 8000 gives 8000.
        const firedAt = Math.max(freeAt, loop.nextFireAt!)
        const origin = { kind: "loop" as const, loopId: loop.id, firedAt }
        const contentChunks = [{ type: "text" as const, text: loop.prompt }]
        this.#begin({ ...session, loops }, { contentChunks, origin }, firedAt)
      } else return
    }
  }

  #beginQueued(session: StoredSession, item: QueueItem, at: number): void {
    const { queueItemId, content, clientMessageId } = item
    // `goOn` passes the first item, so dropping the first is enough. Its context leaves
    // `queuedContexts` too, and the session without it is stored when `#work` writes.
    this.changeQueue(session.id, (items) => items.slice(1))
    const { [queueItemId]: messageContext, ...queuedContexts } = session.queuedContexts ?? {}
    const asked = {
      contentChunks: content,
      messageContext,
      ...(clientMessageId !== null && { idempotencyKey: clientMessageId })
    }
    this.#begin({ ...session, queuedContexts }, asked, at, queueItemId)
  }

  #reachGoal({ id, startedAt, restsAt }: StoredSession): void {
    // The time of the last plan alone, added to what was used before: 90,000 ms count as 90
    // seconds and 81,000 tokens.
    const seconds = Math.round((restsAt - startedAt) / 1000)
    this.changeState(id, ({ goal, ...state }) => ({
      ...state,
      ...(goal && {
        goal: {
          ...goal,
          status: "complete",
          revision: randomUUID(),
          timeUsedSeconds: goal.timeUsedSeconds + seconds,
          tokensUsed: goal.tokensUsed + 900 * seconds
        }
      })
    }))
  }

  #begin(
    session: StoredSession,
    asked: Asked,
    now: number,
    queueItemId: string | null = null
  ): void {
    const timeline = this.#sessions.open(session.id)
    const state = timeline.stateAt(now)
    const messages = [...state.messages, makeQuestion(state, session.id, asked, now)]
    this.#answer(session, timeline, { ...state, messages }, now, { queueItemId })
  }

  /** Begins an answer to the newest message. */
  #answer(
    session: StoredSession,
    timeline: SessionTimeline,
    state: CodeSessionState,
    now: number,
    { queueItemId = null, isRetry = false }: { queueItemId?: string | null; isRetry?: boolean }
  ): void {
    const question = state.messages.at(-1)!
    const { failureCode: _code, failureReason: _reason, promptSuggestion: _, ...rest } = state
    const order = { ...this.#orderFor(session, state), isRetry }
    const task = chooseTask(order.prompt)
    // A session whose machine isn't ready begins as starting, and `prepare` below turns that into
    // running. Beginning a turn also lifts a pause, so the queue goes on after it.
    const begun: CodeSessionState = {
      ...rest,
      status: session.readyAt > now ? "starting" : "running",
      messages: [...state.messages, makeAnswer(question, now)],
      activeTurn: { id: question.turnId!, queueItemId, pendingSteerMessageIds: [] },
      ...(state.turnQueue && { turnQueue: { ...state.turnQueue, paused: false } })
    }
    // `respond` finds the task by this name once the user has answered.
    const atWork = { ...session, task: task.name }
    this.#work(atWork, timeline, begun, now, (turn) => {
      if (begun.status === "starting") turn.prepare(machineStartMs)
      task.work(turn, order)
    })
  }

  /** Plans what the agent does from now on, at the end of the newest message. */
  #work(
    session: StoredSession,
    timeline: SessionTimeline,
    state: CodeSessionState,
    now: number,
    write: (turn: TurnWriter) => unknown
  ): void {
    // Writes into the last message of `state`, so each caller has to put the answer there first.
    const writer = new TurnWriter(state.messages, now)
    write(writer)
    const beats = this.#pace(writer.finish())
    const restsAt = now + endOfBeats(beats)
    const { pullRequest, rest } = writer
    // Before `known` is read: an open one that was planned but not reached would count as open and
    // keep the new one from being written.
    this.#forgetPullRequests(session.id, now)
    const project = this.#projects.all().find(({ id }) => id === session.projectId)
    const repository = project?.repositories[0]
    const known = this.#sessions.artifactsOf(session.id)
    // More work goes into the one that is open.
    const hasOpen = known.some(({ artifact }) => artifact.details?.state === "open")
    if (pullRequest && !hasOpen && repository && "repoUrl" in repository) {
      const artifact = makeArtifact(session.id, repository, pullRequest, restsAt)
      this.#sessions.writeArtifacts(session.id, [...known, artifact])
    }
    const atWork = { ...session, startedAt: now, restsAt, rest }
    this.#sessions.write(atWork, timeline.change(state, now, { startedAt: now, beats }))
  }

  #pace(beats: readonly Beat[]): readonly Beat[] {
    // Asked for each plan, so a new pace leaves the plans already stored as they are.
    const timesLonger = this.#timesLonger()
    return timesLonger === 0 ? atOnce(beats) : slowed(beats, timesLonger)
  }

  /** Those that were still to come. */
  #forgetPullRequests(id: string, now: number): void {
    const artifacts = this.#sessions.artifactsOf(id)
    const found = artifacts.filter(({ artifact }) => Date.parse(artifact.discoveredAt) <= now)
    if (found.length < artifacts.length) this.#sessions.writeArtifacts(id, found)
  }

  #orderFor({ id, projectId }: StoredSession, { messages }: CodeSessionState): Order {
    const question = messages.findLast(({ role }) => role === "user")
    // The number comes from the last six hex digits of the id and stays the same for a session:
    // `00ffff` is 65,535, which leaves 2,535 and gives 2,735. With such digits it lies between 200
    // and 9,199.
    return {
      prompt: question ? textOf(question) : "",
      place: workplaceOf(projectId),
      isRetry: false,
      // No two of a project's sessions are likely to open the same one.
      number: 200 + (Number.parseInt(id.slice(-6), 16) % 9000)
    }
  }
}
