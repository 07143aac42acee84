import { randomUUID } from "node:crypto"
import { waitAtMost } from "../../../base/waits/index.ts"
import { AppServerConnectionError } from "../connection/failures.ts"
import { RpcAppServerConnection, type AppServerInfo } from "../connection/RpcAppServerConnection.ts"
import type { AppServerStartOptions } from "../connection/startOptions.ts"
import { ChannelTransports } from "../transport/ChannelTransports.ts"
import { ProcessAppServerTransport } from "../transport/ProcessAppServerTransport.ts"

export type ConnectionPurpose = "catalogue" | "session"

export interface AppServerProcessOptions {
  readonly start: AppServerStartOptions
  /** How long closing a channel may take. */
  readonly closeTimeoutMs: number
  readonly onExit: (process: AppServerProcess) => void
  /** A channel did not close in time. The process takes no others, and ends with the last it has. */
  readonly onRetire: (process: AppServerProcess) => void
}

/** One runtime process that carries several connections, each over a channel of its own. */
export class AppServerProcess {
  readonly #options: AppServerProcessOptions
  readonly #transport: ProcessAppServerTransport
  readonly #transports: ChannelTransports
  /** Speaks of the process itself, over no channel. */
  readonly #root: RpcAppServerConnection
  readonly #ready: Promise<AppServerInfo>
  /** Those that open or close count, too. */
  readonly #channels = new Map<string, ConnectionPurpose>()
  #isRetired = false

  constructor(options: AppServerProcessOptions) {
    this.#options = options
    this.#transport = new ProcessAppServerTransport(options.start)
    this.#transports = new ChannelTransports(this.#transport, () => options.onExit(this))
    const root = this.#transports.open(undefined, () => this.#transport.close())
    this.#root = new RpcAppServerConnection(root, options.start)
    this.#ready = this.#root.initialize()
    // Whoever opens a channel hears of it. No other one would do better.
    this.#ready.catch(() => this.close())
  }

  /** As the runtime knows itself, once it has said it. */
  get serverProcessId(): number | undefined {
    return this.#root.processId()
  }

  get isActive(): boolean {
    return !this.#isRetired && this.#transport.isOpen()
  }

  get isRetired(): boolean {
    return this.#isRetired
  }

  get sessionCount(): number {
    return [...this.#channels.values()].filter((purpose) => purpose === "session").length
  }

  async open(purpose: ConnectionPurpose): Promise<RpcAppServerConnection> {
    const channelId = randomUUID()
    this.#channels.set(channelId, purpose)
    try {
      const server = await this.#ready
      const transport = this.#transports.open(channelId, () => this.#closeChannel(channelId))
      // It has to listen before the runtime may speak.
      const connection = new RpcAppServerConnection(transport, this.#options.start, server)
      try {
        await this.#root.request("channel/open", { channelId, purpose })
      } catch (error) {
        await connection.close()
        throw error
      }
      return connection
    } catch (error) {
      this.#forgetChannel(channelId)
      throw error
    }
  }

  async close(): Promise<void> {
    const closing = this.#transport.close()
    this.#transports.end(new AppServerConnectionError({ message: "App server connection closed" }))
    await closing
  }

  killSync(): void {
    this.#transport.killSync()
  }

  async #closeChannel(channelId: string): Promise<void> {
    if (this.#transport.isOpen()) {
      const closing = this.#root.request("channel/close", { channelId })
      const isClosed = await waitAtMost(this.#options.closeTimeoutMs, closing)
      if (!isClosed && !this.#isRetired) {
        this.#isRetired = true
        this.#options.onRetire(this)
      }
    }
    this.#forgetChannel(channelId)
  }

  #forgetChannel(channelId: string): void {
    this.#channels.delete(channelId)
    if (this.#isRetired && this.#channels.size === 0) void this.close()
  }
}
