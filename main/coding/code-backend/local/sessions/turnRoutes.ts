/*
 * Takes what a person writes to the runtime, and steers, stops or retries the turns that come of
 * it. Routes that carry content share one order: readSent builds the turn input, the session is
 * opened, the runtime takes the message, and the attachments are committed last. Reading and
 * committing must use the same idempotency key, since the attachments are found by it. The other
 * routes need only ids and go straight to the session. Stopping and answering a callback also
 * reach subagents, which are handled over their connection.
 */
import { whenAborted } from "../../../../base/waits/index.ts"
import {
  AttachedAppServerSession,
  type AttachedChildSession,
  queueItemFromAppServer,
  respondToCallback,
  type TurnInput
} from "../../../agent-runtime/index.ts"
import { REFUSE_SKILLS_WHILE_RUNNING } from "../creation/TurnInputs.ts"
import { claimsRunningTurn } from "./changingRoutes.ts"
import type { Answer, Input, SessionsBackend } from "./SessionsBackend.ts"

/**
 * The part of an input that reading and committing need. The key is required here, because the
 * attachments are looked up by session and key.
 */
type Sent = Pick<Input<"sendMessage">, "sessionId" | "content" | "messageContext"> & {
  readonly idempotencyKey: string
}

/**
 * Messages and the queue. What a person has written is checked before the session is opened, so that a
 * message that is refused opens nothing.
 */
export function makeTurnRoutes(backend: SessionsBackend) {
  const { attachedSessions, catalogue, creation } = backend

  // Skills are refused unless the caller passes another rule. Only sendMessage and editMessage do
  // so; steering, queueing and rewriting a queued message keep the default. The messageContext key
  // is left out altogether when there is none.
  const readSent = async (
    { content, sessionId, idempotencyKey, messageContext }: Sent,
    skills = REFUSE_SKILLS_WHILE_RUNNING
  ): Promise<TurnInput> => ({
    ...(await creation.turnInput(content, sessionId, idempotencyKey, skills)),
    ...(messageContext && { messageContext })
  })
  /** Whoever writes on after a turn has failed doesn't want that turn back. */
  const openToWrite = async (sessionId: string): Promise<AttachedAppServerSession> => {
    // This has to be read before the session is opened, because opening sets a turn that was cut
    // off going again. The interrupt then stops that turn before the caller writes its message.
    const hasFailed = attachedSessions.hasStumbled(sessionId)
    const session = await attachedSessions.require(sessionId, "sendMessage")
    if (hasFailed) await session.interrupt()
    return session
  }
  // Called only after the runtime has taken the message. If the write throws, the commit is never
  // reached.
  const commit = ({ content, sessionId, idempotencyKey }: Sent): Promise<void> =>
    creation.commitAttachments(sessionId, idempotencyKey, content)
  // Shared by replacing a queued message and saving an edit of one, which differ only in the
  // operation they open the session for and in the call that writes.
  const rewriteQueued = async <Result>(
    input: Input<"replaceQueuedMessage">,
    operation: "replaceQueuedMessage" | "saveQueuedMessageEdit",
    write: (session: AttachedAppServerSession, turnInput: TurnInput) => Promise<Result>
  ): Promise<Result> => {
    // The key may change here. With attachmentMessageIdempotencyKey "a" and idempotencyKey "b",
    // the attachments are read and committed under "a", while the write callback still gets the
    // original input with "b".
    const sent = rewritten(input)
    const turnInput = await readSent(sent)
    const answer = await write(
      await attachedSessions.require(input.sessionId, operation),
      turnInput
    )
    await commit(sent)
    return answer
  }

  return {
    async sendMessage(input: Input<"sendMessage">): Answer<"sendMessage"> {
      const turnInput = await readSent(input, creation.importSkills(input.sessionId))
      const session = await openToWrite(input.sessionId)
      // The key goes along with the message, so that the runtime can tell a repeated send from a
      // new one.
      await session.sendMessage(turnInput, input.idempotencyKey)
      await commit(input)
    },

    async steerMessage(input: Input<"steerMessage">): Answer<"steerMessage"> {
      const turnInput = await readSent(input)
      const session = await attachedSessions.require(input.sessionId, "steerMessage")
      // The turn the page believes is running is sent along, so the runtime can compare it with
      // the one that really is.
      await session.steerMessage(turnInput, input.idempotencyKey, input.expectedTurnId)
      await commit(input)
    },

    async enqueueMessage(input: Input<"enqueueMessage">): Answer<"enqueueMessage"> {
      const turnInput = await readSent(input)
      const session = await openToWrite(input.sessionId)
      const { idempotencyKey } = input
      // One key serves both as idempotency key and as the message's client id. The answer has a
      // turnId only if the runtime gave one; otherwise the key is left out.
      const { queueItemId, turnId } = await session.enqueueMessage(turnInput, {
        idempotencyKey,
        clientMessageId: idempotencyKey
      })
      await commit(input)
      return { queueItemId, ...(turnId && { turnId }) }
    },

    replaceQueuedMessage: (input: Input<"replaceQueuedMessage">): Answer<"replaceQueuedMessage"> =>
      rewriteQueued(input, "replaceQueuedMessage", (session, turnInput) =>
        session.replaceQueuedMessage(turnInput, input)
      ),

    /** The message waits until the page has saved or dropped the edit, or is gone. */
    async *startQueuedMessageEdit(
      { sessionId, queueItemId, editId }: Input<"startQueuedMessageEdit">,
      signal: AbortSignal
    ) {
      const session = await attachedSessions.require(sessionId, "saveQueuedMessageEdit")
      // From here on the edit is held open and must be let go with end(). The yield stands inside
      // the try, so end() also runs when the reader leaves right after the first event.
      const { item, end } = await session.startQueuedMessageEdit(queueItemId, editId)
      try {
        yield { id: editId, data: queueItemFromAppServer(item) }
        // Nothing more is sent. The stream stays open only to keep the edit alive until the signal
        // aborts.
        await whenAborted(signal)
      } finally {
        end()
      }
    },

    saveQueuedMessageEdit: (
      input: Input<"saveQueuedMessageEdit">
    ): Answer<"saveQueuedMessageEdit"> =>
      rewriteQueued(input, "saveQueuedMessageEdit", (session, turnInput) =>
        session.saveQueuedMessageEdit(turnInput, input)
      ),

    async cancelQueuedMessageEdit({
      sessionId,
      queueItemId,
      editId
    }: Input<"cancelQueuedMessageEdit">): Answer<"cancelQueuedMessageEdit"> {
      const session = await attachedSessions.require(sessionId, "saveQueuedMessageEdit")
      await session.cancelQueuedMessageEdit(queueItemId, editId)
    },

    async steerQueuedMessage({
      sessionId,
      queueItemId,
      expectedTurnId
    }: Input<"steerQueuedMessage">): Answer<"steerQueuedMessage"> {
      const session = await attachedSessions.require(sessionId, "steerMessage")
      return session.steerQueuedMessage(queueItemId, expectedTurnId)
    },

    async removeQueuedMessage({
      sessionId,
      queueItemId
    }: Input<"removeQueuedMessage">): Answer<"removeQueuedMessage"> {
      const session = await attachedSessions.require(sessionId, "replaceQueuedMessage")
      await session.removeQueuedMessage(queueItemId)
    },

    async resumeQueue({ sessionId }: Input<"resumeQueue">): Answer<"resumeQueue"> {
      const session = await attachedSessions.require(sessionId, "sendMessage")
      await session.resumeQueue()
    },

    async interrupt({ sessionId }: Input<"interrupt">): Answer<"interrupt"> {
      // The cases go from the cheapest to the dearest: a live subagent, a subagent that can't be
      // read, an attached session, a closed subagent, and last a closed session, which may have to
      // be opened.
      const child = await attachedSessions.liveChild(sessionId)
      if (child) {
        await interruptSubagent(child)
        return
      }
      // An open session counts this id among its children, yet no live child came back. Going on
      // could end in a silent return, and the page would take the subagent for stopped.
      if (attachedSessions.list().some(({ children }) => children.serves(sessionId))) {
        throw new Error(`Could not read subagent ${sessionId} to stop it`)
      }
      const active = attachedSessions.get(sessionId)
      if (active) {
        await active.interrupt()
        return
      }
      // A subagent works only while its parent is open.
      if (await attachedSessions.isSubagent(sessionId)) return
      // A closed session is opened only if its stored record claims a running turn. Otherwise
      // there is nothing to stop, and opening it would be wasted work.
      if (!claimsRunningTurn(await catalogue.readLocalSession(sessionId))) return
      await (await attachedSessions.require(sessionId, "interrupt")).interrupt()
    },

    async retryTurn({
      sessionId,
      turnId,
      idempotencyKey
    }: Input<"retryTurn">): Answer<"retryTurn"> {
      // Read before require for the same reason as in openToWrite: afterwards the turn may already
      // be going again, and a retry on top would ask for it twice.
      const wasCutOff = attachedSessions.hasStumbled(sessionId)
      const session = await attachedSessions.require(sessionId, "sendMessage")
      // Once it is open the runtime goes on with it by itself.
      if (!wasCutOff) await session.retryTurn(turnId, idempotencyKey)
    },

    async editMessage(input: Input<"editMessage">): Answer<"editMessage"> {
      const { sessionId, entryId, idempotencyKey, stopBackgroundProcesses } = input
      const turnInput = await readSent(input, creation.importSkills(sessionId))
      const session = await attachedSessions.require(sessionId, "sendMessage")
      // The rewind goes back to the given entry and puts the new input in its place. The
      // idempotency key becomes the client id of the new message.
      await session.rewind(entryId, turnInput, {
        clientMessageId: idempotencyKey,
        stopBackgroundProcesses
      })
      // The rewind changed the stored conversation, so what the catalogue holds of it is out of
      // date. This must come after the rewind; earlier, a read in between could bring the old
      // state back.
      catalogue.invalidatePersistedSession(sessionId)
      await commit(input)
    },

    async respondToCallback({
      sessionId,
      ...answer
    }: Input<"respondToCallback">): Answer<"respondToCallback"> {
      // The id may belong to a session or to one of its subagents. A session answers through its
      // own method; for a subagent the imported respondToCallback is called, not this route of the
      // same name.
      const { live, route } = await attachedSessions.requireLive(sessionId, "sendMessage")
      if (live instanceof AttachedAppServerSession) {
        await live.answerCallback(answer, route)
        return
      }
      const trail = { route, sessionSwitched: false, requestedFor: "own" }
      await respondToCallback(live.connection, live.state, answer, trail)
    }
  }
}

async function interruptSubagent({
  connection,
  resync,
  state
}: AttachedChildSession): Promise<void> {
  // Without an active turn nothing is sent. Otherwise the request names the turn seen here, so a
  // turn that starts in the meantime isn't meant by it. The resync afterwards brings the local
  // state up to date with the stop.
  const { id, status } = state.session
  if (status.activeTurnId === undefined) return
  const params = { sessionId: id, expectedTurnId: status.activeTurnId }
  await connection.request("turn/interrupt", params)
  await resync()
}

/** A message in the queue keeps the files of the one whose place it takes. */
const rewritten = (input: Input<"replaceQueuedMessage">): Sent => ({
  ...input,
  idempotencyKey: input.attachmentMessageIdempotencyKey ?? input.idempotencyKey
})
