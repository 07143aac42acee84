import { mkdirSync, realpathSync } from "node:fs"
import { join } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import type { AppServerMethod } from "#shared/desktop/agent-runtime/methods.ts"
import type { Channel, Notification, NotificationParams } from "../connection/Channel.ts"
import { Connection } from "../connection/Connection.ts"
import { Answers } from "../home/Answers.ts"
import { HomeDatabase } from "../home/HomeDatabase.ts"
import { Journal } from "../home/Journal.ts"
import { Leases } from "../home/Leases.ts"
import { Peers } from "../home/Peers.ts"
import { SettingsFile } from "../home/Settings.ts"
import { StorageScans } from "../machine/StorageScans.ts"
import { SessionStore } from "../store/SessionStore.ts"
import { McpServers, type KnownMcpServer } from "../tools/mcp/McpServers.ts"
import { Credentials } from "./Credentials.ts"
import { Sessions } from "./Sessions.ts"
import { wakeSessions } from "./wakeSessions.ts"

/** Who is to hear something that is not about one session alone. */
export type Audience = "all" | "catalogue" | "states" | "leases" | "storage"

interface News<Method extends Notification> {
  readonly audience: Audience
  readonly method: Method
  readonly params: NotificationParams<Method>
}

/** What the runtime says to whoever asks it. */
export interface RuntimeAnswers {
  readonly answerRequest: (
    runtime: Runtime,
    method: AppServerMethod,
    params: unknown,
    channel: Channel
  ) => unknown
  /** Another process of the same home. */
  readonly answerPeer: (runtime: Runtime, question: unknown) => Promise<unknown>
  readonly readServers: (runtime: Runtime) => Readonly<Record<string, KnownMcpServer>>
}

const WAKE_INTERVAL_MS = 5000
/** The app kills what has not ended by itself. */
const END_TIMEOUT_MS = 5000

/** One process of the agent runtime: its app at one end, its home at the other. */
export class Runtime {
  readonly home: string
  readonly database: HomeDatabase
  readonly store: SessionStore
  readonly settings: SettingsFile
  readonly answers: Answers
  readonly journal: Journal
  readonly peers: Peers
  readonly leases: Leases
  readonly sessions: Sessions
  readonly storage = new StorageScans(this)
  readonly credentials = new Credentials()
  readonly connection: Connection
  mcpServers: McpServers
  readonly #readServers: RuntimeAnswers["readServers"]
  #ended: Promise<void> | undefined

  constructor(
    home: string,
    output: WritableStream<Uint8Array>,
    input: ReadableStream<Uint8Array>,
    { answerRequest, answerPeer, readServers }: RuntimeAnswers
  ) {
    this.#readServers = readServers
    // It holds what people have said: nobody else may read it.
    mkdirSync(home, { recursive: true, mode: 0o700 })
    this.home = realpathSync(home)
    this.database = new HomeDatabase(join(this.home, "home.sqlite"))
    this.store = new SessionStore(this.database, join(this.home, "sessions"))
    this.settings = new SettingsFile(this.database, this.home)
    this.answers = new Answers(this.database)
    this.journal = new Journal(join(this.home, "logs", "runtime.log"))
    this.peers = new Peers(this.database, {
      hear: (news) => this.#hear(news as News<Notification>),
      answer: (question) => answerPeer(this, question),
      gone: (processId) => this.#missPeer(processId)
    })
    this.leases = new Leases(this.database, this.peers, (lease) =>
      this.announce("leases", "session/leases/updated", { leases: [lease] })
    )
    this.sessions = new Sessions(this)
    this.mcpServers = new McpServers(readServers(this))
    this.connection = new Connection(output, input, (method, params, channel) =>
      answerRequest(this, method, params, channel)
    )
  }

  /** Has the servers that settings and plugins name by now. */
  async reloadServers(): Promise<void> {
    const old = this.mcpServers
    const servers = this.#readServers(this)
    // An agent may be using them.
    if (old.isFor(servers)) return
    this.mcpServers = new McpServers(servers)
    await old.close()
  }

  /** Serves until the input ends. */
  async run(): Promise<void> {
    await this.peers.join()
    this.journal.note("started")
    const timer = setInterval(() => wakeSessions(this), WAKE_INTERVAL_MS)
    try {
      await this.connection.run()
    } finally {
      clearInterval(timer)
      await this.end()
    }
  }

  /** Ends all that it has started. What was under way goes on at the next start. */
  end(): Promise<void> {
    return (this.#ended ??= this.#end())
  }

  async #end(): Promise<void> {
    const roots = [...this.sessions].filter(({ parent }) => !parent)
    const ended = [...roots.map((session) => session.close()), this.mcpServers.close()]
    await Promise.race([Promise.allSettled(ended), wait(END_TIMEOUT_MS)])
    this.journal.note("ended")
    this.peers.leave()
    this.database.close()
  }

  /** Tells it to the connections of every process of this home, and to those who follow the session. */
  announce<Method extends Notification>(
    audience: Audience,
    method: Method,
    params: NotificationParams<Method>,
    followers: Iterable<Channel> = []
  ): void {
    const channels = new Set([...followers, ...this.audience(audience)])
    for (const channel of channels) channel.notify(method, params)
    this.peers.tell({ audience, method, params } satisfies News<Method>)
  }

  tellStored(
    sessionId: string,
    change: NotificationParams<"session/stored/updated">["change"]
  ): void {
    this.announce("all", "session/stored/updated", { sessionId, change })
  }

  audience(audience: Audience): readonly Channel[] {
    const channels = [...this.connection.channels.values()].filter(({ options }) => options)
    if (audience === "all") return channels
    if (audience === "catalogue") return channels.filter(({ purpose }) => purpose !== "session")
    return channels.filter(({ follows }) => follows.has(audience))
  }

  #hear({ audience, method, params }: News<Notification>): void {
    for (const channel of this.audience(audience)) channel.notify(method, params)
    if (method === "session/stored/updated" && "sessionId" in params) {
      this.sessions.find(params.sessionId)?.reload()
    }
  }

  /** Whatever another process held when it died is free. */
  #missPeer(processId: number): void {
    const leases = this.leases.listOf(processId)
    if (leases.length === 0) return
    for (const channel of this.audience("leases")) {
      channel.notify("session/leases/updated", { leases })
    }
  }
}
