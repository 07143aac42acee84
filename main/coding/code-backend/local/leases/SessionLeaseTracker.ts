/*
 * Keeps a list of the leases that the runtime reports and answers from it whether a session is
 * held by a process outside this app's pool. `start` gets the catalogue connection and passes it
 * to `rebind`, which listens for changes and reads the whole list once. Both results go through
 * `#take`, which compares the old list with the new one and reports the sessions that have dropped
 * out. `ready` settles after the first read even if that fails, so waiting for it doesn't prove
 * that the leases are known.
 */
import {
  SessionLeasesResponseSchema,
  type SessionLease
} from "#shared/desktop/agent-runtime/catalogue.ts"
import { notifications } from "#shared/desktop/agent-runtime/notifications.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import { withLeaseUpdates, type RpcAppServerConnection } from "../../../agent-runtime/index.ts"
import type { AppServerSessionId, LocalBackend, SessionLeases } from "../LocalBackend.ts"

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogueConnection" | "codeSessionId" | "connectionPool"
>

/** Follows which process works with which session. */
export class SessionLeaseTracker implements SessionLeases {
  /**
   * Resolves and never rejects. The end of a read, a missing connection and `stop` each settle it,
   * and calls after the first do nothing.
   */
  readonly ready: Promise<void>
  readonly #backend: Backend
  readonly #onFreed: (codeSessionId: string) => void
  readonly #becomeReady: () => void
  #held: readonly SessionLease[] = []
  #connection: RpcAppServerConnection | undefined
  #stopListening: () => void = () => {}

  /** `onFreed` is told of each session that its holder has given back. */
  constructor(backend: Backend, onFreed: (codeSessionId: string) => void) {
    this.#backend = backend
    this.#onFreed = onFreed
    const { promise, resolve } = Promise.withResolvers<void>()
    this.ready = promise
    this.#becomeReady = resolve
  }

  /** Nobody waits for ever: what can't be read now is read when the next connection is bound. */
  start(): void {
    this.#backend.catalogueConnection().then(
      (connection) => this.rebind(connection),
      () => this.#becomeReady()
    )
  }

  /**
   * Answers from the list as it stands and asks nobody. Before the first read the list is empty,
   * so nothing counts as locked.
   */
  isLocked(appServerSessionId: AppServerSessionId, codeSessionId: string): boolean {
    if (this.#backend.attachedSessions.get(codeSessionId)) return false
    const lease = this.#held.find(({ sessionId }) => sessionId === appServerSessionId)
    // The loose comparison covers both a session without a lease and a lease without a holder.
    if (lease?.leaseHolder == null) return false
    // What another process of this app holds is opened there.
    return !this.#backend.connectionPool
      .liveProcessConnections()
      .some((connection) => connection.processId() === lease.leaseHolder)
  }

  rebind(connection: RpcAppServerConnection): void {
    if (connection === this.#connection) return
    // Set before the read begins, because `#read` compares against it when the answer arrives.
    this.#connection = connection
    this.#stopListening()
    this.#stopListening = connection.onMessage(({ method, params }) => {
      if (method !== "session/leases/updated") return
      const updated = notifications[method].safeParse(params).data
      // A message tells of changes, so it is merged into the list, whereas a read starts from an
      // empty one and replaces it.
      if (updated) this.#take(withLeaseUpdates(this.#held, updated.leases))
    })
    // Listening has begun by now, so a change during the read isn't missed. `#read` handles its
    // own errors, so nobody has to wait for it.
    void this.#read(connection)
  }

  /**
   * Drops the entry without calling `onFreed`, as `#take` would do for a session that has
   * disappeared.
   */
  forget(appServerSessionId: AppServerSessionId): void {
    this.#held = this.#held.filter(({ sessionId }) => sessionId !== appServerSessionId)
  }

  stop(): void {
    this.#stopListening()
    // Whoever still waits for `ready` is let go, even if no read has ended.
    this.#becomeReady()
  }

  async #read(connection: RpcAppServerConnection): Promise<void> {
    try {
      const { leases } = await connection.requestParsed(
        "session/leases/read",
        {},
        SessionLeasesResponseSchema
      )
      // An answer that comes after another connection was bound is out of date and is dropped.
      if (connection === this.#connection) this.#take(withLeaseUpdates([], leases))
    } catch (error) {
      logger.debug(`Could not read who holds local sessions: ${String(error)}`)
    } finally {
      this.#becomeReady()
    }
  }

  #take(held: readonly SessionLease[]): void {
    const before = this.#held
    // Replaced before the callbacks run, so an `onFreed` that asks `isLocked` gets the new state.
    // If A and B were held and only B is left, it is called for A.
    this.#held = held
    const ids = new Set(held.map(({ sessionId }) => sessionId))
    for (const { sessionId } of before) {
      if (!ids.has(sessionId)) this.#onFreed(this.#backend.codeSessionId(sessionId))
    }
  }
}
