/*
 * Opens a session ahead of need and hands it to the next one who begins in the same project and
 * folder. At most one is on offer, in #spare, even while it is still opening; warm puts it there,
 * and claim or drop takes it away before waiting for anything, so no two callers get the same one.
 * #spareCwds keeps the folder of each started spare until it is claimed or its closing has
 * settled, so isSpare still holds for a dropped session that is being closed.
 */
import { randomUUID } from "node:crypto"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { AttachedAppServerSession } from "../../../agent-runtime/index.ts"
import { isAppServerNotFound } from "../appServerErrorCode.ts"
import type { LocalBackend, SpareSessions } from "../LocalBackend.ts"

const logger = getLogger("code-backend")

/** A project that is gone needs no spare. */
export class PrewarmSkipped extends Error {
  readonly projectId: string

  constructor(projectId: string, options?: ErrorOptions) {
    super(`No spare session for project ${projectId}`, options)
    this.name = "PrewarmSkipped"
    this.projectId = projectId
  }
}

interface Spare {
  readonly projectId: string
  readonly opening: Promise<AttachedAppServerSession>
  /** Known as soon as the session is opened. */
  id?: string
}

type Backend = Pick<LocalBackend, "attachedSessions" | "host" | "isClosed"> & {
  readonly projects: Pick<LocalBackend["projects"], "cwd">
}

/** Keeps one session open for the project in which somebody will probably begin the next one. */
export class SpareSession implements SpareSessions {
  readonly #backend: Backend
  /** The folder that each spare was started in. */
  readonly #spareCwds = new Map<string, string>()
  #spare: Spare | null = null

  constructor(backend: Backend) {
    this.#backend = backend
  }

  isSpare(codeSessionId: string): boolean {
    return this.#spareCwds.has(codeSessionId)
  }

  isFor(projectId: string): boolean {
    return this.#spare?.projectId === projectId
  }

  /** Opens one in the background, unless it is there. */
  warm(projectId: string): void {
    // A spare that is still opening counts as well, so repeated calls for one project open a
    // single session.
    if (this.isFor(projectId) || this.#backend.isClosed()) return
    this.drop()
    const spare: Spare = { projectId, opening: this.#start(projectId) }
    this.#spare = spare
    spare.opening.catch((error: unknown) => {
      // By now another warm may have put a newer spare here; a late failure must not clear that
      // one.
      if (this.#spare === spare) this.#spare = null
      if (error instanceof PrewarmSkipped) return
      logger.debug(`No spare session could be opened: ${String(error)}`)
    })
  }

  /** Whoever gets it has to begin a turn, or to close it. */
  async claim(projectId: string, cwd: string): Promise<AttachedAppServerSession | null> {
    const spare = this.#spare
    // A spare of another project is left on offer.
    if (spare?.projectId !== projectId) return null
    this.#spare = null
    // A failed opening gives null, as if there had been no spare; warm's own handler deals with
    // the error.
    const session = await spare.opening.catch(() => null)
    if (!session) return null
    const startedIn = this.#spareCwds.get(session.codeSessionId)
    // Its connection may have ended while it waited.
    const isOpen = this.#backend.attachedSessions.get(session.codeSessionId) === session
    // The project's folder may have changed since: a spare started in /a is closed when /b is
    // asked for, and the caller gets null.
    if (!isOpen || startedIn !== cwd) {
      this.#close(session)
      return null
    }
    // From here on isSpare is false for it, and it belongs to the caller.
    this.#spareCwds.delete(session.codeSessionId)
    return session
  }

  drop(): void {
    const spare = this.#spare
    this.#spare = null
    // A session that is still opening can only be closed once it is there, so the closing waits
    // for it. A failed opening leaves nothing to close.
    spare?.opening.then(
      (session) => this.#close(session),
      () => {}
    )
  }

  async #start(projectId: string): Promise<AttachedAppServerSession> {
    // Only a project that is not found becomes PrewarmSkipped, which warm passes over without
    // logging; other errors keep their form.
    const cwd = await this.#backend.projects.cwd(projectId).catch((cause: unknown) => {
      throw isAppServerNotFound(cause) ? new PrewarmSkipped(projectId, { cause }) : cause
    })
    // The same key goes to the start and to the attachments, which is how staged ones find the new
    // session's id.
    const sessionIdempotencyKey = randomUUID()
    const session = await this.#backend.attachedSessions.start(
      cwd,
      projectId,
      undefined,
      { idempotencyKey: sessionIdempotencyKey, ephemeral: true },
      ({ codeSessionId }) => void this.#spareCwds.set(codeSessionId, cwd)
    )
    await this.#backend.host.attachments?.adoptStagedAttachmentsForSession({
      sessionIdempotencyKey,
      sessionId: session.codeSessionId
    })
    return session
  }

  /**
   * Not awaited by its callers. The folder entry goes whether closing succeeds or fails.
   */
  #close({ codeSessionId }: AttachedAppServerSession): void {
    this.#backend.attachedSessions
      .closeAttached(codeSessionId, "other")
      .catch((error: unknown) => logger.debug(`A spare session stays open: ${String(error)}`))
      .finally(() => this.#spareCwds.delete(codeSessionId))
  }
}
