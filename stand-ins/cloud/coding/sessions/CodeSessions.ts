import { TRPCError } from "@trpc/server"
import { EventEmitter } from "node:events"
import type { SessionArtifact, Subscription } from "#shared/service/code/sideWork.ts"
import type { CloudData } from "../../base/CloudData.ts"
import { NewsFeed } from "./NewsFeed.ts"
import { SessionTimeline, type StoredTimeline } from "./SessionTimeline.ts"
import { nextChangeOf, toCodeSession, type StoredSession } from "./StoredSession.ts"

/** A pull request, and how closely its session follows it. */
export interface StoredArtifact {
  readonly artifact: SessionArtifact
  /** Since when the agent repairs it, in milliseconds since the epoch. */
  readonly repairedSince?: number
  readonly subscription: Subscription
  /** The user doesn't want to see it. */
  readonly isDismissed?: boolean
}

/** By session, when time alone next changes it. The others wait for somebody. */
type Upcoming = Readonly<Record<string, number>>

/** A session with all that is kept of it. */
export interface WholeSession {
  readonly session: StoredSession
  readonly timeline: SessionTimeline
  readonly artifacts?: readonly StoredArtifact[]
}

/** One person's sessions as they are stored. */
export class CodeSessions {
  readonly news = new NewsFeed()
  /** Tells under a session's id that its state has become another one, and not by time alone. */
  readonly changes = new EventEmitter<Record<string, []>>().setMaxListeners(0)
  readonly #data: CloudData
  readonly #now: () => number
  readonly #first: (now: number) => readonly WholeSession[]

  constructor(data: CloudData, now: () => number, first: (now: number) => readonly WholeSession[]) {
    this.#data = data
    this.#now = now
    this.#first = first
  }

  all(): StoredSession[] {
    this.#fill()
    return Object.values(this.#records.all()) as StoredSession[]
  }

  has(id: string): boolean {
    return this.#look(id) !== null
  }

  find(id: string): StoredSession {
    const session = this.#look(id)
    if (!session) throw new TRPCError({ code: "NOT_FOUND", message: "There is no such session." })
    return session
  }

  #look(id: string): StoredSession | null {
    this.#fill()
    return this.#records.read<StoredSession | null>(id, null)
  }

  /** What the session says and does. */
  open(id: string): SessionTimeline {
    this.find(id)
    return new SessionTimeline(JSON.parse(this.#timelines.read(id, "")) as StoredTimeline)
  }

  /** Keeps the session as it has become, and tells of it. */
  write(session: StoredSession, timeline?: SessionTimeline): StoredSession {
    const isNew = !this.has(session.id)
    this.#data.atOnce(() => {
      this.#keep({ session, ...(timeline && { timeline }) })
      this.#watch([session])
    })
    if (timeline) this.changes.emit(session.id)
    this.tell(session, isNew ? "session_created" : "session_updated")
    return session
  }

  change(id: string, change: Partial<StoredSession>): StoredSession {
    return this.write({ ...this.find(id), ...change })
  }

  remove(id: string): void {
    const session = this.find(id)
    this.#data.atOnce(() => {
      for (const part of [this.#records, this.#timelines, this.#artifacts]) part.remove(id)
      const { [id]: _, ...upcoming } = this.#upcoming
      this.#upcoming = upcoming
    })
    this.changes.emit(id)
    this.tell(session, "session_deleted")
  }

  tell(
    session: StoredSession,
    type: "session_created" | "session_updated" | "session_deleted"
  ): void {
    const now = this.#now()
    this.news.publish({ type, data: toCodeSession(session, now) }, now)
  }

  artifactsOf(id: string): readonly StoredArtifact[] {
    return this.#artifacts.read<readonly StoredArtifact[]>(id, [])
  }

  writeArtifacts(id: string, artifacts: readonly StoredArtifact[]): void {
    this.#artifacts.write(id, artifacts)
  }

  /** Those that time has changed since the last question. */
  takeDue(): StoredSession[] {
    this.#fill()
    const now = this.#now()
    if (now < this.dueAt) return []
    const upcoming = Object.entries(this.#upcoming)
    const due = upcoming.filter(([, at]) => at <= now).map(([id]) => this.find(id))
    this.#data.atOnce(() => {
      this.#upcoming = Object.fromEntries(upcoming.filter(([, at]) => at > now))
      this.#watch(due)
    })
    return due
  }

  /** When that may be some again. */
  get dueAt(): number {
    return Math.min(...Object.values(this.#upcoming))
  }

  /** Does the work once for each key. Who asks again gets the same answer. */
  once<Answer>(key: string, work: () => Answer): Answer {
    const keys = this.#data.within("keys")
    const known = keys.read<{ readonly answer: Answer } | null>(key, null)
    if (known) return known.answer
    return this.#data.atOnce(() => {
      const answer = work()
      keys.write(key, { answer })
      return answer
    })
  }

  #fill(): void {
    if (this.#data.read("isFilled", false)) return
    const now = this.#now()
    const first = this.#first(now)
    this.#data.atOnce(() => {
      for (const whole of first) this.#keep(whole)
      this.#watch(first.map(({ session }) => session))
      this.#data.write("isFilled", true)
    })
  }

  #keep({ session, timeline, artifacts }: Pick<WholeSession, "session"> & Partial<WholeSession>) {
    this.#records.write(session.id, session)
    // A text: the transformer would take ten times as long to go through a long conversation.
    if (timeline) this.#timelines.write(session.id, JSON.stringify(timeline.stored))
    if (artifacts) this.writeArtifacts(session.id, artifacts)
  }

  /** Notes when they next change by themselves. One that is due stays so until it is taken. */
  #watch(sessions: readonly StoredSession[]): void {
    const now = this.#now()
    const times = new Map(Object.entries(this.#upcoming))
    for (const session of sessions) {
      const { id } = session
      const next = nextChangeOf(session, now)
      if ((times.get(id) ?? Infinity) <= now) continue
      if (next === Infinity) times.delete(id)
      else times.set(id, next)
    }
    this.#upcoming = Object.fromEntries(times)
  }

  get #upcoming(): Upcoming {
    return this.#data.read<Upcoming>("upcoming", {})
  }

  set #upcoming(upcoming: Upcoming) {
    this.#data.write("upcoming", upcoming)
  }

  get #records(): CloudData {
    return this.#data.within("sessions")
  }

  get #timelines(): CloudData {
    return this.#data.within("timelines")
  }

  get #artifacts(): CloudData {
    return this.#data.within("artifacts")
  }
}
