import type { RpcAppServerConnection } from "../../../agent-runtime/index.ts"
import type { LocalBackend } from "../LocalBackend.ts"

interface Follower {
  readonly connection: RpcAppServerConnection
  readonly stop: () => void
}

/**
 * Listens to each process of the runtime through one connection. A process tells its news on each that it
 * has, and they would be heard as often.
 */
export class ProcessFollowers {
  readonly #backend: Pick<LocalBackend, "connectionPool" | "isClosed">
  readonly #listen: (connection: RpcAppServerConnection) => () => void
  /** By process id. */
  readonly #processFollowers = new Map<number, Follower>()
  /** For connections that don't say which process they lead to. */
  readonly #unkeyedFollowers = new Map<RpcAppServerConnection, Follower>()

  constructor(
    backend: Pick<LocalBackend, "connectionPool" | "isClosed">,
    listen: (connection: RpcAppServerConnection) => () => void
  ) {
    this.#backend = backend
    this.#listen = listen
  }

  followProcessChanges(connection: RpcAppServerConnection): void {
    if (this.#backend.isClosed() || !connection.isOpen()) return
    const processId = connection.processId()
    if (processId === undefined) {
      if (!this.#unkeyedFollowers.has(connection)) {
        this.#unkeyedFollowers.set(connection, this.#follow(connection))
      }
      return
    }
    if (this.#processFollowers.has(processId)) return
    // The catalogue's connection stays when sessions come and go.
    const catalogue = this.#backend.connectionPool.liveCatalogue()
    const followed =
      catalogue?.isOpen() && catalogue.processId() === processId ? catalogue : connection
    this.#processFollowers.set(processId, this.#follow(followed))
  }

  releaseProcessFollower(connection: RpcAppServerConnection, knownProcessId?: number): void {
    this.#unkeyedFollowers.get(connection)?.stop()
    if (this.#unkeyedFollowers.delete(connection)) return
    const processId =
      knownProcessId ??
      connection.processId() ??
      [...this.#processFollowers].find(([, follower]) => follower.connection === connection)?.[0]
    if (processId === undefined) return
    const follower = this.#processFollowers.get(processId)
    if (follower?.connection === connection) this.#handoffProcessFollower(processId, follower)
  }

  clearProcessFollowers(): void {
    for (const { stop } of this.#processFollowers.values()) stop()
    for (const { stop } of this.#unkeyedFollowers.values()) stop()
    this.#processFollowers.clear()
    this.#unkeyedFollowers.clear()
  }

  /** Nothing is missed: the next connection listens before this one stops. */
  #handoffProcessFollower(processId: number, { connection, stop }: Follower): void {
    this.#processFollowers.delete(processId)
    const next = this.#backend.isClosed()
      ? undefined
      : this.#backend.connectionPool.liveConnectionForProcess(processId, new Set([connection]))
    if (next) this.#processFollowers.set(processId, this.#follow(next))
    stop()
  }

  #follow(connection: RpcAppServerConnection): Follower {
    const stopListening = this.#listen(connection)
    const stopWaiting = connection.onError(() => this.releaseProcessFollower(connection))
    return {
      connection,
      stop() {
        stopListening()
        stopWaiting()
      }
    }
  }
}
