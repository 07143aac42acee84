/*
 * Answers questions about sessions: lists, counts, single sessions, subagents, messages and a
 * stream of changes. State held by attached sessions is preferred, and the stored catalogue serves
 * for the rest. Lists merge records from both sources and leave out hidden sessions where open
 * ones are added. Message routes begin with the history at hand and read further back only when
 * the wanted page or resource isn't in it.
 */
import { catalogueMethods } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import { comparePinnedSessions } from "#shared/service/code/comparePinnedSessions.ts"
import { groupSessions, isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  codeSessionIdOf,
  messageResourcesFromAppServerState,
  messageResourcesMissingFrom,
  messagesFromAppServerState,
  paginate,
  paginateNewest,
  sessionFromStoredSession,
  subagentSessionFromSummary,
  type LocalSession
} from "../../../agent-runtime/index.ts"
import { findSession } from "../findSession.ts"
import type { Answer, Input, SessionsBackend } from "./SessionsBackend.ts"

/** More than these are in no one's sight. */
const MAX_PINNED = 500
/** Among so many of the latest sessions it is looked for those that pinned ones have started. */
const MAX_FILED_UNDER_PINNED = 500

/** What is read of sessions. Nothing is opened for it. */
export function makeReadingRoutes(backend: SessionsBackend) {
  const { attachedSessions, catalogue, creation, leases, projects, publishing } = backend

  // A live child is asked for first, because its state is held by an attached session. Its own id
  // is used as the codeSessionId, and the message routes build on that.
  const readLocalHistory = async (sessionId: string): Promise<LocalSession> => {
    const child = await attachedSessions.liveChild(sessionId)
    if (!child) return findSession(backend, sessionId)
    const { session, state } = child
    return { codeSessionId: session.id, projectId: session.projectId, state }
  }

  return {
    async list(input: Input<"list">): Answer<"list"> {
      // An agent name, or no project at all, gives an empty page and not an error.
      if (input.agentName !== undefined || input.projectId === undefined) {
        return paginate<CodeSession>([], input, ({ id }) => id)
      }
      // Awaited before the page is read, so the list isn't built while the leases are still being
      // set up.
      await leases.ready
      const projectId = await projects.currentProjectId(input.projectId)
      const { items, nextCursor } = await catalogue.projectSessionsPage(
        projectId,
        () => projects.projectCwds(projectId),
        input
      )
      return { items: items.map(withOrigin(backend)), nextCursor }
    },

    async listPinned(input: Input<"listPinned">): Answer<"listPinned"> {
      // The unpinned ones are read only because a pinned session may have started them; those that
      // belong to no pinned group are filtered out again below.
      const [pinned, others] = await Promise.all([
        catalogue.storedSessions({ pinned: true, limit: MAX_PINNED }),
        catalogue.storedSessions({
          pinned: false,
          orderBy: "bumped",
          limit: MAX_FILED_UNDER_PINNED
        })
      ])
      const stored = await placeStored(backend, [...pinned.items, ...others.items])
      const open = attachedSessions
        .list()
        .filter(({ codeSessionId }) => !isHidden(backend, codeSessionId))
        .map(({ state, projectId, codeSessionId }) =>
          backend.sessionFor(state, projectId, codeSessionId)
        )
      // Later entries win in a Map. A session that is both stored and open appears once, with its
      // open state, and keeps the place of the stored record.
      const sessions = new Map([...stored, ...open].map((session) => [session.id, session]))
      // Grouping comes before the archived ones are dropped, so a group is judged by its
      // representative even if that one is archived. Its other sessions then still show.
      const shown = groupSessions([...sessions.values()], comparePinnedSessions, true)
        .filter(({ representative }) => isPinnedSession(representative))
        .flatMap((group) => group.sessions)
        .filter(({ isArchived }) => !isArchived)
      return paginate(shown, input, ({ id }) => id)
    },

    async count({ projectId }: Input<"count">): Answer<"count"> {
      const id = await projects.currentProjectId(projectId)
      // A folder on a slow drive is looked at only where sessions go by their folders.
      const cwds = (await projects.projectStamps()) ? [] : await projects.projectCwds(id)
      return { count: await catalogue.projectSessionCount(id, cwds) }
    },

    async byId({ id }: Input<"byId">): Answer<"byId"> {
      // Subagents that are live are answered from their parent's state; findSession is asked only
      // for the others.
      const child = await attachedSessions.liveChild(id)
      if (child) return child.session
      const { codeSessionId, projectId, state } = await findSession(backend, id)
      return backend.sessionFor(state, projectId, codeSessionId)
    },

    async listSubagents({ sessionId }: Input<"listSubagents">): Answer<"listSubagents"> {
      // An attached session lists its live children. Otherwise the summaries stored with the
      // parent are turned into sessions, which leaves the parent unopened.
      const active = attachedSessions.get(sessionId)
      if (active) return { subagents: active.children.list().map(({ session }) => session) }
      const parent = await catalogue.readLocalSession(sessionId)
      return {
        subagents: parent.state.childSessions.map((child) =>
          subagentSessionFromSummary(child, parent)
        )
      }
    },

    async messages(input: Input<"messages">): Answer<"messages"> {
      // The codeSessionId found here is used for each later attempt too, so messages from a longer
      // history are built with the same session id.
      const latest = await readLocalHistory(input.sessionId)
      // Messages are reversed to put the newest first. The last argument tells that older history
      // exists beyond what is loaded; an undefined result means that the page can't be given from
      // this state.
      const pageOf = (state: LocalSession["state"]) =>
        paginateNewest(
          messagesFromAppServerState(state, latest.codeSessionId).toReversed(),
          input,
          ({ id }) => id,
          state.history.cursor.before != null
        )
      // The longer read happens only if the state at hand gives no page. It goes back until pageOf
      // succeeds, and the page is then cut from the state it returns.
      const page =
        pageOf(latest.state) ??
        pageOf(
          (
            await creation.readLocalHistoryUntil(
              input.sessionId,
              (state) => pageOf(state) !== undefined
            )
          ).state
        )
      // Reached when the history was read back and still gives no page, for instance for a cursor
      // that isn't in it.
      if (!page) throw new Error("Local session history ended before the page")
      return { messages: page.items, nextCursor: page.nextCursor }
    },

    async resolveMessageResources({
      sessionId,
      resources
    }: Input<"resolveMessageResources">): Answer<"resolveMessageResources"> {
      const { attachments } = backend.host
      const resolve = (state: LocalSession["state"]) =>
        messageResourcesFromAppServerState(
          state,
          resources,
          attachments && ((fileId) => attachments.attachmentUrl(fileId))
        )
      const { state } = await readLocalHistory(sessionId)
      const missing = messageResourcesMissingFrom(state, resources)
      // Also stops when there is no earlier history: what is missing can't be found by reading on,
      // so the resources are resolved from the state at hand.
      if (missing.length === 0 || state.history.cursor.before == null) return resolve(state)
      // The search looks only for what is missing, but the final resolve covers all requested
      // resources, since the longer state is used for the whole answer.
      const older = await creation.readLocalHistoryUntil(
        sessionId,
        (longer) => messageResourcesMissingFrom(longer, missing).length === 0
      )
      return resolve(older.state)
    },

    async hasEarlierConversation({
      sessionId
    }: Input<"hasEarlierConversation">): Answer<"hasEarlierConversation"> {
      const method = "session/hasEarlierConversation"
      const { connection, appServerSessionId } = await findSession(backend, sessionId)
      const params = { sessionId: appServerSessionId }
      const { exists } = await connection.requestParsed(
        method,
        params,
        catalogueMethods[method].result
      )
      return exists
    },

    /** Each event's id says only that there was one: the first one brings all of the state. */
    async *subscribe({ sessionId }: Input<"events">, signal: AbortSignal) {
      // Counts from 0 for each subscription, so an id means nothing to another one: the first
      // event is "0" and the next "1".
      let place = 0
      for await (const data of publishing.subscribe(sessionId, signal)) {
        // An event can arrive just as the signal aborts; it is then dropped and the stream ends.
        if (signal.aborted) return
        yield { id: String(place++), data }
      }
    }
  }
}

/** A session that is being made, or waits as a spare, shows in no list. */
export const isHidden = (
  { creation, spares }: Pick<SessionsBackend, "creation" | "spares">,
  codeSessionId: string
): boolean => creation.isBeingCreated(codeSessionId) || spares.isSpare(codeSessionId)

/**
 * The origin is spread last, so its fields replace those of the same name in the session. The
 * session itself is copied, not changed.
 */
const withOrigin =
  ({ creation }: SessionsBackend) =>
  (session: CodeSession): CodeSession => ({ ...session, ...creation.originOf(session.id) })

/** Their records, but of those that stand in no project's list. */
export async function placeStored(
  backend: SessionsBackend,
  sessions: readonly AppServerSession[]
): Promise<readonly CodeSession[]> {
  // Without stamps both lookups give undefined and the result is empty. With them, a session whose
  // project has no id falls to the projectless project, and is dropped only if that has no id
  // either.
  const stamps = await backend.projects.projectStamps()
  const projectlessId = await stamps?.projectlessProjectId()
  return sessions.flatMap((session) => {
    const projectId = stamps?.projectIdOf(session.project) ?? projectlessId
    if (projectId === undefined) return []
    return withOrigin(backend)(
      sessionFromStoredSession(session, { id: codeSessionIdOf(session), projectId })
    )
  })
}
