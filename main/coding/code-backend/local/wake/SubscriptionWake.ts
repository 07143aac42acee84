/*
 * Attaches a session when something arrives for it, and remembers it until it has no more work.
 * One timer, started with the first woken session, looks at the remembered ones every 30 seconds
 * and closes those that are done and not viewed. It stops once none is left or the backend has
 * closed.
 */
import { getLogger } from "../../../../base/telemetry/index.ts"
import { codeSessionIdOf } from "../../../agent-runtime/index.ts"
import type { AppServerSessionId, LocalBackend } from "../LocalBackend.ts"

const SUBSCRIPTION_WAKE_CHECK_MS = 30_000

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogue" | "codeSessionId" | "isClosed" | "leases" | "spares"
> & { readonly publishing: Pick<LocalBackend["publishing"], "isViewed"> }

/**
 * Opens sessions that nobody has open when something waits for them, such as news of a pull request, and
 * closes them again once they have dealt with it.
 */
export class SubscriptionWake {
  readonly #backend: Backend
  /**
   * Code session ids, not the runtime's, of sessions that were attached here. The check looks at
   * no others.
   */
  readonly #woken = new Set<string>()
  #timer: NodeJS.Timeout | undefined

  constructor(backend: Backend) {
    this.#backend = backend
  }

  async wakeForSubscription(appServerSessionId: AppServerSessionId): Promise<void> {
    if (this.#backend.isClosed()) return
    await this.attention(appServerSessionId)
    // The backend may have closed during the wait, and attention may have found no target or
    // failed. A running timer already covers the new session.
    if (this.#timer || this.#backend.isClosed() || this.idle) return
    // Unreferenced, so that the timer alone doesn't keep the process alive.
    this.#timer = setInterval(() => void this.#checkAgain(), SUBSCRIPTION_WAKE_CHECK_MS).unref()
  }

  async attention(appServerSessionId: AppServerSessionId): Promise<void> {
    try {
      const target = await this.#subscriptionWakeTarget(appServerSessionId)
      // Asked again because reading the catalogue takes time in which the backend can close.
      if (target === undefined || this.#backend.isClosed()) return
      await this.#backend.attachedSessions.require(target, "attention")
      this.#woken.add(target)
    } catch (error) {
      logger.warn(`Failed to wake session ${appServerSessionId}: ${String(error)}`)
    }
  }

  get idle(): boolean {
    return this.#woken.size === 0
  }

  /** Lets go of those that have nothing left to do. */
  async check(): Promise<void> {
    const { attachedSessions, publishing } = this.#backend
    for (const id of this.#woken) {
      const session = attachedSessions.get(id)
      if (session?.requiresRuntime()) continue
      // Forgotten before the close, so a close that fails is logged and not tried again. A session
      // that someone views stays open and is no longer tracked here.
      this.#woken.delete(id)
      if (!session || publishing.isViewed(id)) continue
      await attachedSessions
        .closeAttached(id, "other")
        .catch((error: unknown) => logger.warn(`A woken session stays open: ${String(error)}`))
    }
  }

  stop(): void {
    clearInterval(this.#timer)
    this.#timer = undefined
  }

  async #checkAgain(): Promise<void> {
    await this.check()
    if (this.idle || this.#backend.isClosed()) this.stop()
  }

  /** None for a session that is open, held elsewhere or archived. */
  async #subscriptionWakeTarget(
    appServerSessionId: AppServerSessionId
  ): Promise<string | undefined> {
    const { attachedSessions, catalogue, codeSessionId, leases } = this.#backend
    const isOpen = attachedSessions
      .list()
      .some(({ appServerIds }) => appServerIds.has(appServerSessionId))
    const id = codeSessionId(appServerSessionId)
    if (isOpen || leases.isLocked(appServerSessionId, id)) return undefined
    const { session } = (await catalogue.readLocalSession(id)).state
    // The loose comparison takes undefined as not archived, like null.
    return session.archivedAt == null ? codeSessionIdOf(session) : undefined
  }
}
