/*
 * Answers what clients ask about sessions: their list, state and history, and the turns and
 * callbacks that are open in any process. State comes from the live session where this process has
 * it open, and from the store otherwise. Questions that reach beyond this process go through
 * answerPeer and askEveryone, with the leases telling who holds a session. Sessions that owe a
 * reply but have no holder are added from the store.
 */
import type { catalogueMethods } from "#shared/desktop/agent-runtime/catalogue.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { listSessions } from "../sessions/listSessions.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import { describeSide, readHistoryPart } from "../sessions/sessionState.ts"
import type { StoredSession } from "../store/SessionStore.ts"
import { answerPeer, askEveryone, type PeerAnswers, type PeerQuestion } from "./answerPeer.ts"
import type { HandlersOf } from "./Handlers.ts"
import { stampSessions } from "./projects.ts"

export const catalogueHandlers: HandlersOf<typeof catalogueMethods> = {
  "session/list": (query, { store }) => {
    stampSessions(store)
    return listSessions(store.database, query)
  },
  "session/state/read": ({ sessionId, historyLimit }, { sessions, store, leases }) => {
    const live = sessions.find(sessionId)
    if (live) return { state: live.readState(historyLimit) }
    const stored = store.require(sessionId)
    // With a nextEventId of 42, a session that nobody holds reports 41, the last one before it; a
    // held one reports its stored eventId.
    const isHeld = leases.holderOf(stored.conversation) !== undefined
    return {
      state: {
        session: stored.record,
        ...describeSide(stored, store.subagentsOf(stored.conversation)),
        ...readHistoryPart(store.history(stored.conversation), historyLimit),
        eventId: isHeld ? stored.eventId : stored.nextEventId - 1
      }
    }
  },
  "session/history/list": ({ sessionId, page }, { store, sessions }) => {
    const { conversation } = store.require(sessionId)
    const found = store.history(conversation).readPage(page.limit, page.cursor)
    if (!found) throw staleCursor()
    const writer = sessions.find(sessionId)?.writer
    // While the session is open here, its writer may have a more current form of an entry than the
    // stored page, so that one is preferred.
    const entries = found.entries.map((entry) => writer?.current(entry) ?? entry)
    return { history: { entries, cursor: { before: found.before } } }
  },
  "session/turns/list": ({ sessionId, page }, { store }) => {
    const { conversation } = store.require(sessionId)
    const found = store.history(conversation).readTurnPage(page.limit, page.cursor)
    if (!found) throw staleCursor()
    return { turns: [...found.turns], cursor: { before: found.before } }
  },
  "session/hasEarlierConversation": ({ sessionId }, { store }) => ({
    exists: store.require(sessionId).record.formerIds.length > 0
  }),
  "session/leases/read": (_, { leases }, { follows }) => {
    // Reading also signs the channel up for the leases, unlike the states below, which have a
    // switch of their own.
    follows.add("leases")
    return { leases: leases.list() }
  },
  "session/states/watch": ({ enabled }, _, { follows }) => {
    if (enabled) follows.add("states")
    else follows.delete("states")
  },

  "session/pendingCallbacks/read": async ({ status, cursor, limit }, runtime) => {
    // Settled asks come from the store, so no process has to be asked and none can be left
    // unanswered.
    if (status === "settled") {
      return { ...runtime.store.readSettledAsks(limit ?? 50, cursor), unanswered: [] }
    }
    const { answers, unanswered } = await askEveryone(runtime, "asks")
    // Each process gives its own list, so the merged one is sorted again, oldest first. It is
    // given whole: cursor and limit play no part here.
    const entries = answers.flat().toSorted((one, other) => one.openedAt - other.openedAt)
    return { entries, unanswered, nextCursor: null }
  },
  "session/pendingCallback/answer": async ({ sessionId, callbackId, kind, output }, runtime) => {
    // Checked first, so an output of the wrong kind reaches no session.
    if (kind !== output.type) return { answered: false, reason: "invalid_output" }
    const conversation = runtime.store.conversationOf(sessionId)
    const holder = conversation === undefined ? undefined : runtime.leases.holderOf(conversation)
    if (holder === undefined) return { answered: false, reason: "session_not_here" }
    const question: PeerQuestion = { about: "answer", sessionId, callbackId, output }
    // An open callback can be answered only by the process that holds its session: this one is
    // called directly, another through the peers.
    const reply =
      holder === process.pid
        ? { answer: await answerPeer(runtime, question) }
        : await runtime.peers.ask(holder, question)
    // Stands in when the holder gives no reply, or one without an answer.
    const silent = { answered: false, reason: "peer_unanswered" }
    return (reply?.answer as PeerAnswers["answer"] | undefined) ?? silent
  },
  "session/turnsInFlight/read": async (_, runtime) => {
    const { answers, unanswered } = await askEveryone(runtime, "turns")
    // No process reports these, as none holds them, so they are added as "queued" beside the
    // running ones.
    const left = listLeftSessions(runtime).map(({ record: { id, title } }) => ({
      sessionId: id,
      title,
      state: "queued" as const
    }))
    return { status: "listed", sessions: [...answers.flat(), ...left], unanswered }
  },
  "session/turnsInFlight/interrupt": async (_, runtime) => {
    const { answers } = await askEveryone(runtime, "interrupt")
    // A left session has to be opened here before its turn can be dropped. Closing it isn't
    // awaited, so the answer doesn't wait for that.
    const dropped = listLeftSessions(runtime).map(({ record }) => {
      const session = runtime.sessions.open(record.id)
      session.dropLeftTurn()
      void runtime.sessions.close(session)
      return { sessionId: record.id, outcome: "ended_before_running" as const }
    })
    return { status: "listed", sessions: [...answers.flat(), ...dropped] }
  }
}

/** Sessions that owe a reply, and that nobody has opened since their process ended. */
const listLeftSessions = ({ store, leases }: Runtime): readonly StoredSession[] =>
  store.listOwing().filter(({ conversation }) => leases.holderOf(conversation) === undefined)

/**
 * Both paged lists throw this when the store finds no page for the cursor; the client has to start
 * again without it.
 */
const staleCursor = (): RequestFailed =>
  new RequestFailed("stale_cursor", "The history was cut since this cursor was given")
