/*
 * Keeps the open sessions in a map keyed by conversation, so that one entry serves a session under
 * all the ids it takes on. Lookups translate an id through the store first and then consult the
 * map. A session enters the map when it is created here or when it is opened from the store under
 * a lease; closing it removes the entry and gives the lease back.
 */
import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { SessionDetails, StoredSession } from "../store/SessionStore.ts"
import { LiveSession } from "./LiveSession.ts"
import { newSession } from "./newSession.ts"
import type { Runtime } from "./Runtime.ts"
import { settleLeftWork } from "./settleLeftWork.ts"

/** The sessions that this process holds. */
export class Sessions {
  readonly #runtime: Runtime
  readonly #live = new Map<string, LiveSession>()

  constructor(runtime: Runtime) {
    this.#runtime = runtime
  }

  [Symbol.iterator](): MapIterator<LiveSession> {
    return this.#live.values()
  }

  create(
    record: Partial<AppServerSession>,
    details: Partial<SessionDetails>,
    options: { readonly parent?: LiveSession; readonly isKept?: boolean } = {}
  ): LiveSession {
    const stored = newSession(record, details, options.parent?.conversation)
    const session = new LiveSession(this.#runtime, stored, options.parent)
    this.#live.set(session.conversation, session)
    // Sessions are kept unless the caller passes `isKept: false`; leaving the option out counts as
    // true.
    if (options.isKept !== false) session.keep()
    return session
  }

  /** By any id that the session ever had. */
  find(sessionId: string): LiveSession | undefined {
    // An id for which the store has no conversation is tried as the key itself.
    return this.#live.get(this.#runtime.store.conversationOf(sessionId) ?? sessionId)
  }

  require(sessionId: string): LiveSession {
    const session = this.find(sessionId)
    if (session) return session
    // This method doesn't open anything: the stored record and the lease holder serve only to word
    // the refusal.
    const stored = this.#runtime.store.require(sessionId)
    throw this.#refuse(stored, this.#runtime.leases.holderOf(stored.conversation))
  }

  /** Takes the session for this process, with all that an earlier one has left undone. */
  open(sessionId: string): LiveSession {
    const known = this.find(sessionId)
    if (known) return known
    const { conversation } = this.#runtime.store.require(sessionId)
    const holder = this.#runtime.leases.take(conversation)
    // Read again now that the lease is settled: until then another process could have written the
    // record, and the first read served only to learn which conversation to lease.
    const stored = this.#runtime.store.require(sessionId)
    if (holder !== undefined) throw this.#refuse(stored, holder)
    try {
      const session = new LiveSession(this.#runtime, stored)
      // Settling comes before the map entry, so a failure here leaves no half-settled session for
      // `find` to return, and the catch below gives the lease back.
      settleLeftWork(session)
      this.#live.set(conversation, session)
      return session
    } catch (error) {
      this.#runtime.leases.release(conversation)
      throw error
    }
  }

  /** A turn that is under way stays owed. */
  async close(session: LiveSession): Promise<void> {
    // The lease is held until the session has finished closing; if closing fails, the session
    // stays in the map and stays leased.
    await session.close()
    this.#forget(session)
  }

  #forget(session: LiveSession): void {
    // Descends through the whole tree of children, so that closing a parent also drops the entries
    // and leases of its descendants.
    for (const child of session.children) this.#forget(child)
    this.#live.delete(session.conversation)
    this.#runtime.leases.release(session.conversation)
  }

  #refuse({ record }: StoredSession, processId: number | undefined): RequestFailed {
    return processId === undefined
      ? new RequestFailed("conflict", `The session ${record.id} is not open`)
      : new RequestFailed("conflict", `Another process works with the session ${record.id}`, {
          reason: "session_held",
          processId
        })
  }
}
