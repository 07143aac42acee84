import { randomUUID } from "node:crypto"
import type { AppServerGrantScope } from "#shared/desktop/agent-runtime/callbacks.ts"
import type {
  AppServerBackgroundProcess,
  AppServerSession,
  AppServerSessionStatus,
  AppServerState,
  AppServerTurn
} from "#shared/desktop/agent-runtime/sessions.ts"
import type { AppServerRuntime } from "#shared/desktop/agent-runtime/settings.ts"
import type { Channel } from "../connection/Channel.ts"
import { describeRuntime, type SettingsFile } from "../home/Settings.ts"
import type { SessionHistory } from "../store/SessionHistory.ts"
import { changeSession, type SessionDetails, type StoredSession } from "../store/SessionStore.ts"
import type { BackgroundProcess } from "../tools/commands/BackgroundProcess.ts"
import { Asks } from "./Asks.ts"
import { continueGoal } from "./goals.ts"
import { HistoryWriter, type NewEntry } from "./HistoryWriter.ts"
import { Loops } from "./Loops.ts"
import type { Runtime } from "./Runtime.ts"
import { SessionEvents } from "./SessionEvents.ts"
import { describeSide, isAtWork, readHistoryPart } from "./sessionState.ts"
import { TurnQueue } from "./TurnQueue.ts"
import { RunningTurn, type TurnWork } from "./turns/RunningTurn.ts"

/** A session that this process holds, and so the only one that writes to its history. */
export class LiveSession {
  readonly runtime: Runtime
  readonly conversation: string
  /** Of a subagent. */
  readonly parent: LiveSession | undefined
  readonly history: SessionHistory
  readonly events: SessionEvents
  readonly writer: HistoryWriter
  readonly asks = new Asks(this)
  readonly queue = new TurnQueue(this)
  readonly loops = new Loops(this)
  /** The connections that have opened it. */
  readonly channels = new Set<Channel>()
  readonly children = new Set<LiveSession>()
  readonly backgroundProcesses = new Map<string, BackgroundProcess>()
  turn: RunningTurn | undefined
  /** Turns since the user has last said something. */
  turnsAlone = 0
  /** Its process lets go of it: what is under way stays as it is, for the next one. */
  isLeaving = false
  #stored: StoredSession
  /** False for one that leaves no trace unless it is used. */
  #isKept: boolean

  constructor(runtime: Runtime, stored: StoredSession, parent?: LiveSession) {
    this.runtime = runtime
    this.conversation = stored.conversation
    this.parent = parent
    this.#stored = stored
    this.#isKept = runtime.store.conversationOf(stored.conversation) !== undefined
    this.history = runtime.store.history(stored.conversation)
    this.events = new SessionEvents({
      sessionId: () => this.record.id,
      channels: () => this.followers(),
      nextEventId: stored.nextEventId,
      reserve: (eventId, next) => runtime.store.reserveEvents(this.conversation, eventId, next)
    })
    const newest = this.history.readPage(1)?.entries[0]
    const lastTime = Math.max(stored.record.updatedAt, newest?.createdAt ?? 0)
    this.writer = new HistoryWriter(this.history, this.events, lastTime)
    parent?.children.add(this)
  }

  get record(): AppServerSession {
    return this.#stored.record
  }

  get details(): SessionDetails {
    return this.#stored.details
  }

  get lastTurnId(): string {
    return this.turn?.id ?? this.history.lastTurn()?.id ?? ""
  }

  /** Nothing works for it any more, in the background neither. */
  get isQuiescent(): boolean {
    return this.#describeSide().isQuiescent === true
  }

  /** Whoever follows a session follows its subagents, too. */
  followers(): ReadonlySet<Channel> {
    return this.parent ? new Set([...this.channels, ...this.parent.followers()]) : this.channels
  }

  readState(historyLimit: number): AppServerState {
    const eventId = this.events.flush()
    return {
      session: this.record,
      ...this.#describeSide(),
      ...readHistoryPart(this.history, historyLimit, (entry) => this.writer.current(entry)),
      ...(this.turn?.retrying && { retrying: this.turn.retrying }),
      eventId
    }
  }

  change(record: Partial<AppServerSession>, details: Partial<SessionDetails> = {}): void {
    const { status } = this.record
    // Opening or renaming a session is no work in it.
    const changes = { ...record, ...(record.status && { updatedAt: this.writer.now() }) }
    const stored = this.#isKept && this.runtime.store.change(this.conversation, changes, details)
    this.#stored = stored || changeSession(this.#stored, changes, details)
    this.#tell()
    if (!this.#isKept || this.parent || Object.keys(record).length === 0) return
    const { id: sessionId, status: next } = this.record
    this.runtime.tellStored(sessionId, "changed")
    if (next.type === status.type) return
    const news = { sessionId, status: next, isSettled: !isAtWork(next) }
    this.runtime.announce("states", "session/states/updated", news)
  }

  /** Takes over what another process has changed. */
  reload(): void {
    this.#stored = this.runtime.store.read(this.conversation) ?? this.#stored
    this.#tell()
  }

  /** Stores the session: from then on it is in lists. */
  keep(): void {
    if (this.#isKept) return
    this.#isKept = true
    this.runtime.store.write(this.#stored)
    this.runtime.leases.take(this.conversation)
    if (!this.parent) this.runtime.tellStored(this.record.id, "created")
  }

  /** Begins a turn with a message, or with a notice where nobody has written one. */
  beginTurn(
    input: NewEntry<"message"> | NewEntry<"notice">,
    options: { readonly work?: TurnWork; readonly queueItemId?: string } = {}
  ): RunningTurn {
    const id = input.id ?? randomUUID()
    this.turnsAlone = input.type === "notice" ? this.turnsAlone + 1 : 0
    this.keep()
    return this.runtime.database.atOnce(() => {
      const { queueItemId, work } = options
      const turn = this.#putTurn(id, queueItemId === undefined ? {} : { queueItemId })
      const place = { id, turnId: turn.id, createdAt: turn.startedAt }
      if (input.type === "message") this.writer.add<"message">({ ...input, ...place })
      else this.writer.add<"notice">({ ...input, ...place })
      return this.#run(turn, [id], work)
    })
  }

  /** Begins a turn with messages that the history has already. */
  beginTurnAgain(inputs: readonly string[]): RunningTurn {
    return this.runtime.database.atOnce(() => this.#run(this.#putTurn(inputs[0] ?? ""), inputs))
  }

  #putTurn(inputEntryId: string, more: Partial<AppServerTurn> = {}): AppServerTurn {
    const startedAt = this.writer.later()
    const id = randomUUID()
    const turn = { id, status: "in_progress", startedAt, inputEntryId, ...more } as const
    this.writer.putTurn(turn)
    return turn
  }

  #run(turn: AppServerTurn, inputs: readonly string[], work?: TurnWork): RunningTurn {
    const running = new RunningTurn(this, turn, inputs, { work })
    this.turn = running
    const preview = shorten(running.prompt.text)
    this.change(
      {
        status: { type: "running", activeTurnId: turn.id },
        bumpedAt: turn.startedAt,
        awaitingAnswer: false,
        ...(preview && { preview, title: this.record.title ?? preview })
      },
      { inputs }
    )
    // Answers of this moment still show the turn as not begun.
    setImmediate(() => void running.run())
    return running
  }

  /** Runs the turn again in which an earlier process has ended, or what else waits. */
  continueLeftTurn(): void {
    if (this.turn) return
    const { activeTurnId } = this.record.status
    const turn = activeTurnId === undefined ? undefined : this.history.readTurn(activeTurnId)
    if (turn) {
      const running = new RunningTurn(this, turn, this.details.inputs, { isBegunAgain: true })
      this.turn = running
      setImmediate(() => void running.run())
    } else this.goOn()
  }

  /** Ends the turn in which an earlier process has ended, without running it again. */
  dropLeftTurn(): void {
    const { activeTurnId } = this.record.status
    const turn = activeTurnId === undefined ? undefined : this.history.readTurn(activeTurnId)
    if (turn) this.writer.putTurn({ ...turn, status: "interrupted" })
    const { items } = this.details.turnQueue
    this.change({ status: this.idleStatus() }, { turnQueue: { paused: items.length > 0, items } })
  }

  /** Begins whatever waits for the agent to be free. */
  goOn(): void {
    const { activeTurnId } = this.record.status
    if (this.turn || activeTurnId !== undefined || this.isLeaving) return
    if (this.parent || this.record.archivedAt) return
    if (!this.queue.beginNext() && !this.loops.beginDue()) continueGoal(this)
  }

  /** A failed session can be asked again like any other. */
  idleStatus(failureReason?: string): AppServerSessionStatus {
    if (this.record.archivedAt) return { type: "archived" }
    return failureReason === undefined ? { type: "idle" } : { type: "failed", failureReason }
  }

  readSettings(): ReturnType<SettingsFile["read"]> {
    return this.runtime.settings.read(this.details.isTrusted ? this.record.cwd : undefined)
  }

  describeRuntime(): AppServerRuntime {
    return describeRuntime(this.readSettings(), this.details)
  }

  /** What the user has allowed here, to the parents, or for good. */
  listGrants(): readonly AppServerGrantScope[] {
    const inherited = this.parent?.listGrants() ?? this.runtime.store.readThing("grants", [])
    return [...this.details.grants, ...inherited]
  }

  addGrants(grants: readonly AppServerGrantScope[], until: "session" | "always"): void {
    const { store } = this.runtime
    if (until === "session") this.change({}, { grants: [...this.details.grants, ...grants] })
    else {
      store.changeThing<readonly AppServerGrantScope[]>("grants", [], (old) => [...old, ...grants])
    }
  }

  addBackgroundProcess(process: BackgroundProcess): void {
    this.backgroundProcesses.set(process.processId, process)
    const update = (): void => {
      if (this.isLeaving) return
      const backgroundProcesses = [...this.backgroundProcesses.values()].map(describeProcess)
      this.change({}, { backgroundProcesses })
    }
    update()
    void process.ended.then(update)
  }

  /** Lets go of the session. A turn that is under way stays owed, and runs again at the next opening. */
  async close(): Promise<void> {
    this.isLeaving = true
    this.loops.stop()
    await Promise.all([
      this.turn?.interrupt("The session was closed"),
      ...[...this.children].map((child) => child.close()),
      ...[...this.backgroundProcesses.values()].map((process) => process.stop())
    ])
    const eventId = this.events.flush()
    if (this.#isKept) this.runtime.store.reserveEvents(this.conversation, eventId, eventId + 1)
    this.history.log.close()
  }

  #describeSide(): ReturnType<typeof describeSide> {
    return describeSide(this.#stored, this.runtime.store.subagentsOf(this.conversation))
  }

  #tell(): void {
    this.events.change({ session: this.record, ...this.#describeSide() })
    this.parent?.events.change(this.parent.#describeSide())
  }
}

const describeProcess = (process: BackgroundProcess): AppServerBackgroundProcess => ({
  processId: process.processId,
  command: process.command,
  startedAt: process.startedAt,
  ...process.status()
})

const shorten = (text: string): string => {
  const line = text.trim().split("\n")[0] ?? ""
  return line.length > 80 ? `${line.slice(0, 79).trimEnd()}…` : line
}
