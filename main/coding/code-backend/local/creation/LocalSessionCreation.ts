/*
 * Creates and forks local sessions, and hands them back in the form that the rest of the app
 * shows. A creation request is remembered by its idempotency key, so repeated calls with one key
 * share a single promise and get the same session. The work behind that promise runs in a fixed
 * order: open or claim a session, adopt staged attachments, apply settings, send the first
 * message, set the goal, then announce it. While this runs the session is marked as being created.
 * A failure before any turn exists deletes the session again, except when the connection itself
 * broke.
 */
import { sessionMethods } from "#shared/desktop/agent-runtime/changes.ts"
import { sideWorkMethods } from "#shared/desktop/agent-runtime/sideWork.ts"
import type { AppServerArtifact } from "#shared/desktop/agent-runtime/sideWork.ts"
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  AppServerCodeInputError,
  AppServerConnectionError,
  sessionArtifactFromAppServer,
  type AppServerPublicState,
  type AttachedAppServerSession,
  type LocalSession,
  type RpcAppServerConnection
} from "../../../agent-runtime/index.ts"
import { isAppServerNotFound } from "../appServerErrorCode.ts"
import type {
  AppServerSessionId,
  LocalBackend,
  SessionCreation,
  SkillImporter
} from "../LocalBackend.ts"
import { SessionSettings } from "./SessionSettings.ts"
import { isConnector, TurnInputs } from "./TurnInputs.ts"

/**
 * Bounds the request map: entry 501 pushes out the one inserted first.
 */
const MAX_REMEMBERED_REQUESTS = 500

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  | "attachedSessions"
  | "catalogue"
  | "catalogueConnection"
  | "connectionPool"
  | "host"
  | "notifications"
  | "sessionFor"
  | "spares"
> & {
  readonly projects: Pick<
    LocalBackend["projects"],
    "claimSpare" | "currentProjectId" | "cwd" | "projectlessProjectId"
  >
  readonly skills: Pick<LocalBackend["skills"], "importRegistrySkill">
}

/** Where a copy of a session is taken from. */
interface ForkSource extends LocalSession {
  /**
   * The connection that must carry the fork request: the session's own, or the catalogue's when
   * the session is read from the store.
   */
  readonly connection: RpcAppServerConnection
}

interface CreateRequest extends NewSession {
  /** In place of the project's. */
  readonly cwd: string | undefined
}

/** Makes sessions, each request once, and turns what people write into what the agent gets. */
export class LocalSessionCreation implements SessionCreation {
  readonly settings = new SessionSettings()
  readonly #backend: Backend
  readonly #turnInputs: TurnInputs
  /** By the page's key of the request, the session that it has made. */
  readonly #createRequests = new Map<string, Promise<string>>()
  /**
   * Filled as soon as a session is started or a spare is claimed, and emptied once its first work
   * has succeeded or failed. A session found again from an earlier try is not added.
   */
  readonly #sessionsBeingCreated = new Set<string>()
  /** By session, the page's key of the request that has made it. */
  readonly #createKeys = new Map<string, string>()

  constructor(backend: Backend) {
    this.#backend = backend
    this.#turnInputs = new TurnInputs(backend)
  }

  /**
   * Checks the input before anything is started, then joins or starts the creation for this key.
   * While a key is remembered, a second call gets the first call's session, even if its content
   * differs.
   */
  async create(input: NewSession, cwd?: string): Promise<CodeSession> {
    const { content, hostKind, toolsets = [] } = input
    if (hostKind !== "local") {
      throw new AppServerCodeInputError(`Unsupported local session host: ${hostKind}`)
    }
    if (toolsets.length > 0 || content.some(isConnector)) {
      throw new AppServerCodeInputError(
        "Local app-server sessions do not support Code toolsets or resource links"
      )
    }
    this.#backend.connectionPool.startAtOnce()
    // The resolved id replaces the caller's, so everything after this line must read `request`,
    // not `input`.
    const projectId = await this.#backend.projects.currentProjectId(input.projectId)
    const request: CreateRequest = { ...input, projectId, cwd }
    const answer = this.#createdOnce(request)
    try {
      // The `await` is needed: without it, a rejection from `#createdSession` would pass by the
      // `catch` below.
      return await this.#createdSession(request, await answer)
    } catch (error) {
      if (!isAppServerNotFound(error)) throw error
      // It was deleted meanwhile.
      if (this.#createRequests.get(request.idempotencyKey) === answer) {
        // Removed only if the map still holds the promise that this call waited for. When two
        // callers find the session gone, the first puts in a new promise and the second joins it,
        // so one replacement is made. A second not-found goes to the caller.
        this.#createRequests.delete(request.idempotencyKey)
      }
      return this.#createdSession(request, await this.#createdOnce(request))
    }
  }

  /** A copy that goes on by itself. The source stays as it is. */
  async fork({
    sessionId,
    entryId,
    idempotencyKey
  }: {
    readonly sessionId: string
    readonly entryId?: string | undefined
    readonly idempotencyKey: string
  }): Promise<CodeSession> {
    const source = await this.forkSource(sessionId)
    const fork = await source.connection.requestParsed(
      "session/fork",
      {
        sessionId: source.state.session.id,
        idempotencyKey,
        ...(entryId !== undefined && { entryId })
      },
      sessionMethods["session/fork"].result
    )
    const { attachments, createdSessions } = this.#backend.host
    // Recorded before the copy is read, so `originOf` knows the fork's key by the time that it is
    // published.
    this.#createKeys.set(fork.sessionId, idempotencyKey)
    createdSessions?.set(idempotencyKey, fork.sessionId)
    // A failed copy of the files is logged and the fork goes on, because the agent has made the
    // session by then.
    await attachments
      ?.copySentAttachments(source.codeSessionId, fork.sessionId)
      .catch((error: unknown) =>
        logger.error(`Session ${fork.sessionId} has no files of its own: ${String(error)}`)
      )
    const { codeSessionId, projectId, state } = await this.#backend.catalogue.readLocalSession(
      fork.sessionId
    )
    const session = this.#backend.sessionFor(state, projectId, codeSessionId)
    this.#backend.notifications.publish({ type: "session_created", data: session })
    return session
  }

  /** One that only a newer version can write to is copied as it is stored. */
  async forkSource(codeSessionId: string): Promise<ForkSource> {
    const { attachedSessions, catalogue, catalogueConnection } = this.#backend
    if (!attachedSessions.get(codeSessionId)) {
      const stored = await catalogue.readLocalSession(codeSessionId)
      if (stored.state.session.readOnlyReason === "store_requires_newer_writer") {
        // Returned without `require`, so a session that this version cannot write to is never
        // attached just to be copied.
        return { ...stored, connection: await catalogueConnection() }
      }
    }
    return attachedSessions.require(codeSessionId, "fork")
  }

  isBeingCreated(codeSessionId: string): boolean {
    return this.#sessionsBeingCreated.has(codeSessionId)
  }

  /**
   * Looks in memory first, then in the host's record if there is one. An unknown session gives an
   * empty object, so spreading the answer adds no `idempotencyKey` field.
   */
  originOf(codeSessionId: string): Pick<CodeSession, "idempotencyKey"> {
    const idempotencyKey =
      this.#createKeys.get(codeSessionId) ??
      this.#backend.host.createdSessions?.keyOf(codeSessionId)
    return idempotencyKey === undefined ? {} : { idempotencyKey }
  }

  /**
   * Clears the entry in memory only; `originOf` can still find the key in the host's record.
   */
  forget(codeSessionId: string): void {
    this.#createKeys.delete(codeSessionId)
  }

  turnInput(
    ...message: Parameters<SessionCreation["turnInput"]>
  ): ReturnType<SessionCreation["turnInput"]> {
    return this.#turnInputs.turnInput(...message)
  }

  importSkills(sessionId: string): SkillImporter {
    // The session is required when a skill is imported, not when the importer is made, so a
    // message without skills does not need it here.
    return async (skillId) => {
      const session = await this.#backend.attachedSessions.require(sessionId, "sendMessage")
      return this.#backend.skills.importRegistrySkill(session, skillId)
    }
  }

  commitAttachments(
    sessionId: string,
    messageIdempotencyKey: string,
    content: readonly UserContentInput[]
  ): Promise<void> {
    return this.#turnInputs.commitAttachments(sessionId, messageIdempotencyKey, content)
  }

  /**
   * With a live child the history is read over that child's connection, starting from the state it
   * holds; otherwise it comes from the catalogue's stored copy.
   */
  async readLocalHistoryUntil(
    sessionId: string,
    covers: (state: AppServerPublicState) => boolean
  ): Promise<LocalSession> {
    const { attachedSessions, catalogue } = this.#backend
    const child = await attachedSessions.liveChild(sessionId)
    if (!child) return catalogue.readLocalSessionUntil(sessionId, covers)
    const { connection, session, state } = child
    const local = { codeSessionId: session.id, projectId: session.projectId, state }
    return catalogue.readAttachedSessionUntil(local, connection, covers)
  }

  validArtifacts(sessionId: string, artifacts: readonly AppServerArtifact[]): SessionArtifact[] {
    // Each artifact is converted by itself, and a failure yields an empty list that `flatMap`
    // drops. Of three artifacts with a malformed second, the first and third come back in order.
    return artifacts.flatMap((artifact) => {
      try {
        return sessionArtifactFromAppServer(artifact)
      } catch (error) {
        logger.debug(`Dropping malformed artifact for local session ${sessionId}: ${String(error)}`)
        return []
      }
    })
  }

  /**
   * There is no `await` between looking up the key and storing the promise, so two calls at the
   * same time cannot both start a creation.
   */
  #createdOnce(request: CreateRequest): Promise<string> {
    const { idempotencyKey } = request
    const known = this.#createRequests.get(idempotencyKey)
    if (known) return known
    const creating = this.#createNew(request)
    this.#createRequests.set(idempotencyKey, creating)
    // Whoever asks again after a failure wants it tried again.
    creating.catch(() => {
      // This handler only cleans up: callers still get the rejection from `creating` itself. The
      // comparison keeps a late failure from removing a newer try under the same key.
      if (this.#createRequests.get(idempotencyKey) === creating) {
        this.#createRequests.delete(idempotencyKey)
      }
    })
    if (this.#createRequests.size > MAX_REMEMBERED_REQUESTS) {
      // A `Map` iterates in insertion order, so the first key is the oldest. Only the memory of
      // the request goes: a creation still under way continues, and a later repeat can still find
      // its session through the host's record.
      this.#createRequests.delete(this.#createRequests.keys().next().value!)
    }
    return creating
  }

  async #createdSession({ idempotencyKey }: NewSession, createdId: string): Promise<CodeSession> {
    // `sessionFor` is called here without its object, so the backend has to supply a function that
    // works detached.
    const { attachedSessions, catalogue, sessionFor } = this.#backend
    const { codeSessionId, projectId, state } =
      attachedSessions.get(createdId) ?? (await catalogue.readLocalSession(createdId))
    this.#createKeys.set(codeSessionId, idempotencyKey)
    return sessionFor(state, projectId, codeSessionId)
  }

  /** The session shows nowhere before its first message has begun. */
  async #createNew(request: CreateRequest): Promise<string> {
    const { config, content, goal, idempotencyKey } = request
    const session = await this.#open(request)
    const { codeSessionId } = session
    try {
      // Has to precede the first message, whose attachments are resolved with this session's id.
      await this.#backend.host.attachments?.adoptStagedAttachmentsForSession({
        sessionIdempotencyKey: idempotencyKey,
        sessionId: codeSessionId
      })
      // One that works already has them, and takes no others before it rests.
      const hasBegun = session.state.turns.length > 0
      if (config && !hasBegun) await this.settings.applySessionConfig(session, config)
      if (content.length > 0) await this.#sendFirstMessage(session, request)
      if (goal) await this.#setGoal(session, idempotencyKey, goal)
    } catch (error) {
      // A connection that broke may have brought the message first: the next try finds the session.
      if (!(error instanceof AppServerConnectionError)) await this.#takeBack(session)
      throw error
    } finally {
      // Cleared on success and failure alike, and before the announcement, so `isBeingCreated` is
      // already false when listeners hear of the session.
      this.#sessionsBeingCreated.delete(codeSessionId)
    }
    this.#announceCreated(request, session)
    this.#backend.spares.warm(request.projectId)
    return codeSessionId
  }

  /**
   * Tries three sources in order: the session that an earlier try recorded under this key, a spare
   * one, and a newly started one.
   */
  async #open(request: CreateRequest): Promise<AttachedAppServerSession> {
    const { agentName, content, goal, idempotencyKey, projectId, title, worktree } = request
    const { attachedSessions, host, projects } = this.#backend
    const onStarted = ({ codeSessionId }: AttachedAppServerSession): void => {
      this.#sessionsBeingCreated.add(codeSessionId)
      // Recorded as soon as the session exists, before its first message, so that a retry after a
      // broken connection finds it again.
      host.createdSessions?.set(idempotencyKey, codeSessionId)
    }

    const created = host.createdSessions?.get(idempotencyKey)
    if (created !== undefined) {
      const session = await attachedSessions
        .require(created, "sendMessage")
        .catch((error: unknown) => {
          // A recorded session that has since been deleted counts as none, and a new one is made.
          // Other errors stop here, since starting anew could leave two sessions for one request.
          if (isAppServerNotFound(error)) return undefined
          throw error
        })
      if (session) return session
    }
    const hasWork = content.length > 0 || goal !== undefined
    // `claimSpare` takes only a project, so a request that names an agent, title, worktree, folder
    // or starting session has to go through `start`, which can pass these on.
    const isPlain = !agentName && !title && !worktree && !request.cwd && !request.startedBySessionId
    // A spare one is gone with the app unless it is given something to do.
    const spare =
      hasWork && isPlain && !request.spawned ? await projects.claimSpare(projectId) : null
    if (spare) {
      // `start` gets this callback as an argument; a spare is running already, so the same
      // bookkeeping is done by hand.
      onStarted(spare)
      return spare
    }
    const projectlessId = await projects.projectlessProjectId().catch(() => undefined)
    // An explicit folder wins, then a fresh scratch folder for the projectless project, then the
    // project's own. If the projectless id cannot be read, it is `undefined` and the project's
    // folder is asked for.
    const cwd =
      request.cwd ??
      (projectId === projectlessId ? await host.makeScratchFolder() : await projects.cwd(projectId))
    return attachedSessions.start(
      cwd,
      projectId,
      worktree,
      {
        idempotencyKey,
        title,
        startedBySessionId: request.startedBySessionId,
        spawned: request.spawned,
        agent: agentName,
        ephemeral: hasWork
      },
      onStarted
    )
  }

  async #sendFirstMessage(
    session: AttachedAppServerSession,
    { content, idempotencyKey, messageContext }: NewSession
  ): Promise<void> {
    const { codeSessionId } = session
    const input = await this.turnInput(content, codeSessionId, idempotencyKey, (skillId) =>
      this.#backend.skills.importRegistrySkill(session, skillId)
    )
    await session.sendMessage(
      { ...input, ...(messageContext && { messageContext }) },
      idempotencyKey
    )
    // Follows the send, so attachments of a message that was refused are not committed to it.
    await this.commitAttachments(codeSessionId, idempotencyKey, content)
  }

  async #setGoal(
    { connection, state }: AttachedAppServerSession,
    idempotencyKey: string,
    goal: NonNullable<NewSession["goal"]>
  ): Promise<void> {
    await connection.requestParsed(
      "goals/set",
      { sessionId: state.session.id, idempotencyKey, ...goal },
      sideWorkMethods["goals/set"].result
    )
  }

  #announceCreated(
    { idempotencyKey, projectId }: NewSession,
    active: AttachedAppServerSession
  ): void {
    const { codeSessionId, state } = active
    this.#createKeys.set(codeSessionId, idempotencyKey)
    const session = this.#backend.sessionFor(state, projectId, codeSessionId)
    this.#backend.notifications.publish({ type: "session_created", data: session })
  }

  /** What was refused leaves no empty session behind. One that has begun to work stays. */
  async #takeBack(session: AttachedAppServerSession): Promise<void> {
    // Turns mean that the agent has taken work, for example when the message went through but
    // setting the goal failed. Such a session is kept, though the caller still gets the error.
    if (session.state.turns.length > 0) return
    const { attachedSessions, catalogueConnection } = this.#backend
    const sessionId = session.state.session.id as AppServerSessionId
    try {
      await attachedSessions.closeAttached(session.codeSessionId, "other")
      await (await catalogueConnection()).request("session/delete", { sessionId })
    } catch (error) {
      // Logged and not thrown, so the caller sees why the creation failed and not why the tidying
      // did.
      logger.debug(`An unused session was not deleted: ${String(error)}`)
    }
  }
}
