/*
 * Answers questions about stored sessions: lists, counts, projects, and history read back until it
 * covers what the caller wants. List queries go through #ask, and #list also reports the rows and
 * marks those that stumbled. Counts leave the attached sessions out of the stored total and add
 * them as they are now. The history reads share three caches: stored sessions by the id asked for,
 * older pages by session and starting place, and starting places that are gone. After a stored
 * session changes, invalidatePersistedSession has to run, or these caches go on answering with the
 * old state.
 */
import type { z } from "zod"
import {
  ListedSessionsResponseSchema,
  SessionListExtrasResponseSchema,
  SessionPageResponseSchema
} from "#shared/desktop/agent-runtime/catalogue.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { AppServerSession, ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { AppServerResponseError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { StaleHistoryCursorError } from "../history/requestOlderHistoryPage.ts"
import { asStumbled, stateAsStumbled } from "../records/asStumbled.ts"
import { codeSessionIdOf } from "../records/sessionFromAppServerState.ts"
import { publicStateFromReplica } from "../replica/publicState.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { lacksTurns, readLatestAttachedState, requestLatestHistoryState } from "./latestState.ts"
import { OlderHistory, withOlderHistory } from "./OlderHistory.ts"
import type { Page } from "./pagination.ts"
import { readProjectSessionsPage, type SessionsPageInput } from "./readProjectSessionsPage.ts"

/** A session by the id that pages know it under, with what is known of it. */
export interface LocalSession {
  /**
   * Can differ from state.session.id: a stored session keeps the id that it was asked for by, even
   * when the runtime answers with another.
   */
  readonly codeSessionId: string
  readonly projectId: string
  readonly state: AppServerPublicState
}

/** One that this process drives. */
export interface ListedAttachedSession extends LocalSession {
  /** Every id that it has had at the runtime. */
  readonly appServerIds: ReadonlySet<string>
}

/** Places sessions by the projects that they were started in. */
export interface ProjectStamps {
  /**
   * Undefined sends the caller on to its next way of finding a project.
   */
  readonly projectIdOf: (stamp: ProjectStamp | undefined) => string | undefined
  /** None for a project that is not of this machine. */
  readonly stampsOf: (projectId: string) => readonly ProjectStamp[]
  /** The list of sessions that have no project. */
  readonly projectlessProjectId: () => Promise<string | undefined>
}

export interface SessionCatalogueOptions {
  readonly attachedSessions: () => Iterable<ListedAttachedSession>
  /** Open, and not to be shown: it is being made, or waits for somebody. */
  readonly isHidden?: (codeSessionId: string) => boolean
  /** Its turn was cut off, and nobody goes on with it before its user wants that. */
  readonly hasStumbled?: (codeSessionId: string) => boolean
  /** Hears of each stored session that is read, with all the ids that it has had. */
  readonly onRead?: (session: Parameters<typeof codeSessionIdOf>[0]) => void
  readonly catalogueConnection: () => Promise<RpcAppServerConnection>
  readonly leasesReady?: () => Promise<void>
  readonly projectIndexForCwds: (
    cwds: readonly string[]
  ) => Promise<{ readonly projectIdsByCwd: ReadonlyMap<string, string> }>
  /**
   * When given, it alone decides for a folder, and projectIndexForCwds is not asked.
   */
  readonly projectIdForCwd?: (cwd: string) => Promise<string | undefined>
  /** Without them sessions go by their folders. */
  readonly projectStamps?: () => Promise<ProjectStamps | null | undefined>
  /**
   * Asked before the stamps are used. Its answer wins when the session has no stamp or its stamp
   * names the same project.
   */
  readonly mainFolderProjectId?: (cwd: string) => Promise<string | undefined>
}

export type SessionQuery = ParamsOf<"session/list">

type Covers = (state: AppServerPublicState) => boolean

const UNSEEN_PAGE_SIZE = 100
/** A history that changes faster than it can be read is taken as it is at last. */
const MAX_FRESH_STARTS = 3

/** Answers what is asked of stored sessions, whether they are open or not. */
export class SessionCatalogue {
  readonly #options: SessionCatalogueOptions
  readonly #older = new OlderHistory()
  /** Places in histories that are gone: a read from there begins with the latest state. */
  readonly #staleStarts = new Set<string>()
  /**
   * Keyed by the id that was asked for, so one session can stand here under several ids. The set
   * of ids lets invalidation find each of them.
   */
  readonly #stored = new Map<
    string,
    {
      readonly reading: Promise<LocalSession>
      /** All that the session goes by. */
      readonly ids: ReadonlySet<string>
    }
  >()

  constructor(options: SessionCatalogueOptions) {
    this.#options = options
  }

  /**
   * The two flags are sent only when true; false is left out of the query.
   */
  async storedSessions({ includeArchived, hasCwd, ...query }: SessionQuery) {
    return this.#list({
      ...query,
      ...(includeArchived && { includeArchived }),
      ...(hasCwd && { hasCwd })
    })
  }

  /** One question for any number of sessions: a list without them names the project of each. */
  async listedProjectsOf(
    sessionIds: readonly string[]
  ): Promise<ReadonlyMap<string, ProjectStamp>> {
    if (sessionIds.length === 0) return new Map()
    // Excluding the sessions is what makes the answer name their projects, so the one row that the
    // limit lets through is of no interest.
    const { excludedProjects } = await this.#ask(
      { excludeSessionIds: [...sessionIds], includeArchived: true, limit: 1 },
      SessionPageResponseSchema
    )
    return new Map(Object.entries(excludedProjects))
  }

  /** Open sessions count as they are now, not as they were stored. */
  async projectSessionCount(projectId: string, directoryPaths: readonly string[]): Promise<number> {
    const stamps = await this.#options.projectStamps?.()
    const scope = await listingScope(projectId, directoryPaths, stamps)
    const attached = [...this.#options.attachedSessions()]
    // Takes each runtime id of the open sessions out of the stored total, so that none is counted
    // twice. The same exclusion brings back their project stamps for the placing below.
    const excludeSessionIds = attached.flatMap(({ appServerIds }) => [...appServerIds])
    const query = { ...scope, excludeSessionIds, hasCwd: true, limit: 1 }
    // Without a scope nothing stored can belong to the project. No question is sent, the stored
    // total counts as 0, and open sessions keep the project they were opened with.
    const answer =
      scope && (await this.#ask({ ...query, include: ["total"] }, SessionPageResponseSchema))
    const projectIds = await Promise.all(
      attached.map((session) =>
        placeAttached(session, answer?.excludedProjects[session.state.session.id], stamps)
      )
    )
    // Archived and hidden sessions drop out here. With a stored total of 2 and two open sessions
    // in the project, one of them archived, the result is 3.
    const own = attached.filter(
      ({ codeSessionId, state }, place) =>
        projectIds[place] === projectId &&
        state.session.archivedAt == null &&
        !this.#options.isHidden?.(codeSessionId)
    )
    return (answer?.total ?? 0) + own.length
  }

  async unseenSessions(): Promise<readonly AppServerSession[]> {
    const unseen: AppServerSession[] = []
    const read = new Set<string | undefined>()
    let cursor: string | undefined
    do {
      // Noted before the request, the first page as undefined, so that a later page that names
      // this cursor again ends the loop.
      read.add(cursor)
      const page = await this.#list({
        unseen: true,
        orderBy: "bumped",
        limit: UNSEEN_PAGE_SIZE,
        ...(cursor !== undefined && { cursor })
      })
      unseen.push(
        ...page.items.filter(({ isUnseen, archivedAt }) => isUnseen && archivedAt == null)
      )
      cursor = page.nextCursor ?? undefined
      // Pages that name each other as the next one would never end.
    } while (cursor !== undefined && !read.has(cursor))
    return unseen
  }

  /** A listing can place a session in a project after it was opened. */
  async listedProjectIdOf(active: LocalSession): Promise<string> {
    const stamps = await this.#options.projectStamps?.()
    if (!stamps) return active.projectId
    const id = active.state.session.id
    // Looked up by the runtime's id, since that is what the listing knows, and not by
    // codeSessionId.
    const stamp = (await this.listedProjectsOf([id])).get(id)
    return placeAttached(active, stamp, stamps)
  }

  /**
   * The limit equals the number of ids, so that one page has room for a row of each, archived ones
   * included.
   */
  async listingExtras(sessionIds: readonly string[]) {
    if (sessionIds.length === 0) return { pullRequests: [] }
    return this.#ask(
      {
        sessionIds: [...sessionIds],
        includeArchived: true,
        include: ["pullRequests"],
        limit: sessionIds.length
      },
      SessionListExtrasResponseSchema
    )
  }

  async projectSessionsPage(
    projectId: string,
    cwds: () => Promise<readonly string[]>,
    input: SessionsPageInput
  ): Promise<Page<CodeSession>> {
    const stamps = await this.#options.projectStamps?.()
    return readProjectSessionsPage(projectId, input, {
      attached: [...this.#options.attachedSessions()],
      // Without the option no session counts as hidden.
      isHidden: (id) => this.#options.isHidden?.(id) ?? false,
      scope: await listingScope(projectId, stamps ? [] : await cwds(), stamps),
      // Goes through #list, so the rows of a page are reported to onRead and marked as stumbled
      // like those of other lists.
      list: (query) => this.#list(query),
      place: (session, listed) => placeAttached(session, listed, stamps)
    })
  }

  /** Reads on into the past until the state has what is looked for, or all there is. */
  readAttachedSessionUntil<Local extends { readonly state: AppServerPublicState }>(
    local: Local,
    connection: RpcAppServerConnection,
    covers: Covers
  ): Promise<Local> {
    return this.#readUntil(local, { connection, covers, freshStarts: 0 })
  }

  /**
   * Each round reads back from the place where the local history begins. When that place is gone,
   * the state is replaced by the latest one and the next round starts from its cursor, at most
   * three times.
   */
  async #readUntil<Local extends { readonly state: AppServerPublicState }>(
    local: Local,
    {
      connection,
      covers,
      freshStarts
    }: {
      readonly connection: RpcAppServerConnection
      readonly covers: Covers
      readonly freshStarts: number
    }
  ): Promise<Local> {
    const { session, history } = local.state
    const start = history.cursor.before
    // Without a cursor there is nothing older to read, so the state is returned even if it doesn't
    // cover what is wanted.
    if (start == null || covers(local.state)) return local
    const key = `${session.id}:${start}`
    try {
      // A place known to be gone is not asked for again; the read goes straight to the latest
      // state.
      if (!this.#staleStarts.has(key)) {
        return await this.#readOlder(local, { connection, start, covers })
      }
    } catch (error) {
      // Other failures go to the caller at once. So does a stale cursor after the third fresh
      // start.
      if (!(error instanceof StaleHistoryCursorError) || freshStarts >= MAX_FRESH_STARTS)
        throw error
      this.#staleStarts.add(key)
    }
    // Reached when the place was already known to be gone and the fresh starts are used up. The
    // caller gets a state that may not cover what it asked for.
    if (freshStarts >= MAX_FRESH_STARTS) return local
    const latest = await requestLatestHistoryState(connection, session.id)
    const state = publicStateFromReplica(await readLatestAttachedState(latest, connection))
    // Only the state is replaced; the other fields of local, such as its project, stay as they
    // were.
    return this.#readUntil(
      { ...local, state },
      { connection, covers, freshStarts: freshStarts + 1 }
    )
  }

  /** A stored session with its newest history. Read once, until something changes it. */
  readLocalSession(sessionId: string): Promise<LocalSession> {
    const known = this.#stored.get(sessionId)
    if (known) return known.reading
    // The same set goes to #load, which adds the session's other ids once they are known.
    // Invalidation by a former id depends on this sharing.
    const ids = new Set([sessionId])
    const stored = { ids, reading: this.#load(sessionId, ids) }
    // Stored before the read has ended, so that callers at the same time share one read.
    this.#stored.set(sessionId, stored)
    stored.reading.catch(() => {
      // A failed read is forgotten so that the next call tries again. The comparison protects a
      // newer read: after an invalidation the key may already belong to another record, which a
      // late failure must not remove.
      if (this.#stored.get(sessionId) === stored) this.#stored.delete(sessionId)
    })
    return stored.reading
  }

  async readLocalSessionUntil(sessionId: string, covers: Covers): Promise<LocalSession> {
    const local = await this.readLocalSession(sessionId)
    const connection = await this.#options.catalogueConnection()
    return this.readAttachedSessionUntil(local, connection, covers)
  }

  /** Gives all ids that the session went by. */
  invalidatePersistedSession(sessionId: string): ReadonlySet<string> {
    // Starts with the id given and adds those of the open session that it belongs to. If "a" is
    // open with the runtime ids "b" and "c", all three are collected, and a stored record that
    // shares just "c" is dropped too.
    const ids = new Set([sessionId])
    for (const { codeSessionId, appServerIds } of this.#options.attachedSessions()) {
      if (codeSessionId !== sessionId && !appServerIds.has(sessionId)) continue
      for (const id of [codeSessionId, ...appServerIds]) ids.add(id)
    }
    for (const [id, stored] of this.#stored) {
      if ([...stored.ids].some((other) => ids.has(other))) this.#stored.delete(id)
    }
    this.#older.forget(ids)
    for (const key of this.#staleStarts) {
      // The colon ends the id: "s1:" matches the key "s1:e4" but not "s10:e4".
      if ([...ids].some((id) => key.startsWith(`${id}:`))) this.#staleStarts.delete(key)
    }
    return ids
  }

  /**
   * Extends the history page by page from a fixed start. The pages belong to the cache, so another
   * reader may have filled them already or may add to them during an await; the checks therefore
   * look at them anew in each round.
   */
  async #readOlder<Local extends { readonly state: AppServerPublicState }>(
    local: Local,
    {
      connection,
      start,
      covers
    }: {
      readonly connection: RpcAppServerConnection
      readonly start: string
      readonly covers: Covers
    }
  ): Promise<Local> {
    const { id } = local.state.session
    const pages = this.#older.use(id, start)
    for (;;) {
      // Turns are paged separately from entries. They are read on until the entries at hand have
      // theirs or turnsBefore is null, which means that no more exist.
      while (pages.turnsBefore !== null && lacksTurns(pages.entries, pages.turns)) {
        await this.#older.readNextTurns(pages, connection, id)
      }
      const extended = withOlderHistory(local, pages)
      // While no older entry is there, covers is not asked: the caller has just found that the
      // local state alone doesn't satisfy it.
      if (pages.before == null || (pages.entries.length > 0 && covers(extended.state))) {
        return extended
      }
      await this.#older.readNextPage(pages, connection, id)
    }
  }

  async #load(sessionId: string, ids: Set<string>): Promise<LocalSession> {
    const connection = await this.#options.catalogueConnection()
    // The state is read while the leases get ready, but both must be done before the project is
    // looked for or hasStumbled is asked.
    const [latest] = await Promise.all([
      requestLatestHistoryState(connection, sessionId),
      this.#options.leasesReady?.()
    ])
    const state = publicStateFromReplica(await readLatestAttachedState(latest, connection))
    const { id, formerIds, cwd } = state.session
    this.#options.onRead?.(state.session)
    // Comes before the checks that can throw, and uses the current id as well as the former ones.
    for (const known of [id, ...formerIds]) ids.add(known)
    if (!cwd) throw new Error(`Session ${sessionId} has no working directory`)
    const projectId = await this.#findProject(state, cwd)
    if (projectId === undefined) {
      const message = `Session ${sessionId} is not linked to a local project`
      // A rejection here also removes the record in readLocalSession, so a session that is linked
      // later can be read then.
      throw new AppServerResponseError("conflict", message)
    }
    return {
      codeSessionId: sessionId,
      projectId,
      state: this.#hasStumbled(state.session) ? stateAsStumbled(state) : state
    }
  }

  async #findProject({ session }: AppServerPublicState, cwd: string): Promise<string | undefined> {
    const { project: stamp } = session
    const stamps = await this.#options.projectStamps?.()
    const owner = await this.#options.mainFolderProjectId?.(cwd)
    // A stamp that names another project outweighs the folder and is resolved below.
    if (owner !== undefined && (!stamp || stamp.id === owner)) return owner
    if (!stamps) return this.#projectOfFolder(cwd)
    // Kept as a function so that the extra list request is sent only when the session's own stamp
    // leads to no project.
    const listed = async () => (await this.listedProjectsOf([session.id])).get(session.id)
    return (
      stamps.projectIdOf(stamp) ??
      stamps.projectIdOf(await listed()) ??
      (await stamps.projectlessProjectId())
    )
  }

  async #projectOfFolder(cwd: string): Promise<string | undefined> {
    const { projectIdForCwd, projectIndexForCwds } = this.#options
    if (projectIdForCwd) return projectIdForCwd(cwd)
    return (await projectIndexForCwds([cwd])).projectIdsByCwd.get(cwd)
  }

  async #list(query: SessionQuery) {
    const answer = await this.#ask(query, ListedSessionsResponseSchema)
    // Hears of the sessions as the runtime gave them, before any is marked as stumbled.
    for (const session of answer.items) this.#options.onRead?.(session)
    const items = answer.items.map((session) =>
      this.#hasStumbled(session) ? asStumbled(session) : session
    )
    return { ...answer, items }
  }

  #hasStumbled(session: Parameters<typeof codeSessionIdOf>[0]): boolean {
    return this.#options.hasStumbled?.(codeSessionIdOf(session)) ?? false
  }

  /**
   * The schema decides which parts of the answer the caller gets, so a query must ask for what its
   * schema expects.
   */
  async #ask<Schema extends z.ZodType>(
    query: SessionQuery,
    schema: Schema
  ): Promise<z.infer<Schema>> {
    const connection = await this.#options.catalogueConnection()
    return connection.requestParsed("session/list", query, schema)
  }
}

/** Which stored sessions stand in a project's list. None for a project of the cloud. */
async function listingScope(
  projectId: string,
  cwds: readonly string[],
  stamps: ProjectStamps | null | undefined
): Promise<Pick<SessionQuery, "projects" | "cwds"> | undefined> {
  // Without stamps the folders decide. An empty list of folders gives undefined, which means no
  // stored sessions, and not a query without a filter.
  if (!stamps) return cwds.length > 0 ? { cwds: [...cwds] } : undefined
  const projects = stamps.stampsOf(projectId)
  if (projects.length > 0) return { projects: [...projects] }
  // A project without stamps has stored sessions only if it is the list for those without a
  // project.
  return (await stamps.projectlessProjectId()) === projectId
    ? { projects: [{ kind: "none" }] }
    : undefined
}

/**
 * Finds the project that an open session is shown in. The stamp from the listing comes first, then
 * the list without a project, and the project it was opened with is the last resort.
 */
async function placeAttached(
  { projectId }: LocalSession,
  listed: ProjectStamp | undefined,
  stamps: ProjectStamps | null | undefined
): Promise<string> {
  if (!stamps || !listed) return projectId
  return stamps.projectIdOf(listed) ?? (await stamps.projectlessProjectId()) ?? projectId
}
