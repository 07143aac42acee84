/*
 * Starts, steers, retries and stops a session's turns, and keeps the queue of messages waiting for
 * one. Requests that begin, steer or queue something run inside `answers.once`, under a key made
 * of the method and an id from the request. Those that act on a turn name the one they expect and
 * are refused as stale when it isn't the current one, or the last one for a retry. Messages for
 * the queue pass through `readEntries` first, and `goOn` gives the session the chance to begin
 * with them.
 */
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { queueMethods, turnMethods } from "#shared/desktop/agent-runtime/turns.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { chooseScript } from "../scripts/index.ts"
import type { LiveSession } from "../sessions/LiveSession.ts"
import type { RunningTurn } from "../sessions/turns/RunningTurn.ts"
import { messageFromQueue, messageFromUser, readUserInput } from "../sessions/userInput.ts"
import type { HandlersOf } from "./Handlers.ts"

export const turnHandlers: HandlersOf<typeof turnMethods> = {
  "turn/start": (params, { sessions, answers }) => {
    const session = sessions.require(params.sessionId)
    return answers.once(`turn/start ${params.idempotencyKey}`, () => {
      // Looks at the record and not at `session.turn`. The record can name a turn that nothing is
      // running any more, and that one blocks a start as well until `turn/interrupt` drops it.
      if (session.record.status.activeTurnId !== undefined) {
        throw new RequestFailed("conflict", "The agent is at work")
      }
      const message = messageFromUser(session, params)
      const { text } = readUserInput(message)
      // Asked before `beginTurn`, so a refused prompt leaves no turn behind. A script without
      // `refuse` accepts each prompt.
      const refusal = chooseScript(text).refuse?.(text)
      if (refusal) throw refusal
      return { turn: { id: session.beginTurn(message).id } }
    })
  },
  "turn/steer": (params, { sessions, answers }) => {
    const session = sessions.require(params.sessionId)
    return answers.once(`turn/steer ${params.idempotencyKey}`, () => {
      const turn = requireTurn(session, params.expectedTurnId)
      turn.steer(messageFromUser(session, params))
      return {}
    })
  },
  "turn/retry": ({ sessionId, idempotencyKey, expectedTurnId }, { sessions, answers }) => {
    const session = sessions.require(sessionId)
    return answers.once(`turn/retry ${idempotencyKey}`, () => {
      const last = session.history.lastTurn()
      // Only the latest turn can be retried, and only once it has ended. With no history, `last`
      // is undefined and fails the first comparison if a turn was expected.
      if (last?.id !== expectedTurnId || last.status === "in_progress") {
        throw new RequestFailed("stale_turn", "This is not the turn to run again")
      }
      // The old turn is noted as retried before the new one begins, so the new turn starts from a
      // record that already says so.
      const retriedTurnIds = [...session.record.retriedTurnIds, last.id]
      session.change({ retriedTurnIds })
      const { inputs } = session.details
      // Uses the inputs noted in the session's details. If there are none, the entry that opened
      // the last turn takes their place.
      const turn = session.beginTurnAgain(inputs.length > 0 ? inputs : [last.inputEntryId])
      return { turn: { id: turn.id } }
    })
  },
  "turn/interrupt": async ({ sessionId, expectedTurnId }, { sessions }) => {
    const session = sessions.require(sessionId)
    if (session.record.status.activeTurnId !== expectedTurnId) {
      throw new RequestFailed("stale_turn", "This turn has ended")
    }
    // The record may still name a turn while none is running. There is nothing to interrupt then,
    // so the turn that was left is dropped instead.
    if (session.turn) await session.turn.interrupt()
    else session.dropLeftTurn()
  },
  "session/subagents/interrupt": async ({ sessionId, reason }, { sessions }) => {
    // Children without a turn are left out of the results. The copy stays the same even if the set
    // of children changes while the interrupts are awaited.
    const atWork = [...sessions.require(sessionId).children].filter(({ turn }) => turn)
    // All are interrupted at the same time, and the results keep the order of the children. If one
    // interrupt fails, the whole request fails.
    const results = await Promise.all(
      atWork.map(async ({ turn, details }) => {
        await turn?.interrupt(reason)
        // The name is the last part of the path: "root/search" gives "search".
        return { name: details.agentPath?.split("/").at(-1) ?? "", outcome: "interrupted" }
      })
    )
    return { results }
  },
  "session/suggestPrompt": ({ sessionId }, { sessions }) => {
    const { history, details } = sessions.require(sessionId)
    const prompt = history.readEntry(details.inputs[0] ?? "")
    // Without a message to go by, the answer has no suggestion, which isn't an error.
    if (prompt?.type !== "message") return {}
    return { text: chooseScript(readUserInput(prompt).text).suggestion }
  },
  "callback/result": ({ sessionId, result }, { sessions }) =>
    sessions.require(sessionId).asks.answer(result.callbackId, result.output)
}

export const queueHandlers: HandlersOf<typeof queueMethods> = {
  "session/turn/enqueue": (params, { sessions, answers }) => {
    const session = sessions.require(params.sessionId)
    return answers.once(`session/turn/enqueue ${params.idempotencyKey}`, () => {
      const { id } = session.queue.add(readEntries(params))
      session.goOn()
      // `goOn` may have begun a turn with this very item. Only then does the answer carry a
      // `turnId`; a turn begun by another item isn't mentioned.
      const began = session.turn?.queueItemId === id
      return { queueItemId: id, ...(began && { turnId: session.turn?.id }) }
    })
  },
  "session/turn/queue/replace": (params, { sessions, answers }) => {
    const { queue } = sessions.require(params.sessionId)
    const { queueItemId, idempotencyKey } = params
    return answers.once(`session/turn/queue/replace ${idempotencyKey}`, () => {
      queue.replace(queueItemId, readEntries(params))
      return { queueItemId }
    })
  },
  "session/turn/queue/remove": ({ sessionId, queueItemId }, { sessions }) =>
    sessions.require(sessionId).queue.remove(queueItemId),
  "session/turn/queue/resume": ({ sessionId }, { sessions }) =>
    sessions.require(sessionId).queue.resume(),
  "session/turn/queue/steer": ({ sessionId, queueItemId, expectedTurnId }, runtime) => {
    const session = runtime.sessions.require(sessionId)
    // The key is the item's own id, as the request takes no separate one. An item leaves the queue
    // when it is steered, so it can serve for this once.
    return runtime.answers.once(`session/turn/queue/steer ${queueItemId}`, () => {
      // Checked before `take`, so a turn that has ended or is stopping leaves the item in the
      // queue.
      const turn = requireTurn(session, expectedTurnId)
      const { entries } = session.queue.take(queueItemId)
      // An item may hold several entries. Each becomes a steer of its own, in their order.
      for (const entry of entries) turn.steer(messageFromQueue(entry, session.record.id))
      return { queueItemId, turnId: turn.id }
    })
  },
  "session/turn/queue/edit/start": ({ sessionId, queueItemId, editId }, { sessions }, channel) => ({
    item: sessions.require(sessionId).queue.startEdit(queueItemId, editId, channel)
  }),
  "session/turn/queue/edit/save": (params, { sessions, answers }) => {
    const { queue } = sessions.require(params.sessionId)
    const { queueItemId, editId, idempotencyKey } = params
    return answers.once(`session/turn/queue/edit/save ${idempotencyKey}`, () => {
      // The same call as a plain replace, but with the `editId`, which ties the new text to the
      // edit that was started.
      queue.replace(queueItemId, readEntries(params), editId)
      return { queueItemId }
    })
  },
  "session/turn/queue/edit/cancel": ({ sessionId, queueItemId, editId }, { sessions }) =>
    sessions.require(sessionId).queue.cancelEdit(queueItemId, editId)
}

/**
 * Refuses for two reasons a client can tell apart: "stale_turn" when no turn or another one is
 * running, "not_steerable" when the right one is already being stopped.
 */
function requireTurn({ turn }: LiveSession, expectedTurnId: string): RunningTurn {
  if (turn?.id !== expectedTurnId) throw new RequestFailed("stale_turn", "This turn has ended")
  if (turn.signal.aborted) throw new RequestFailed("not_steerable", "This turn is being stopped")
  return turn
}

/** With who has written them, where it was another session. */
function readEntries({
  entries,
  sender
}: Pick<
  ParamsOf<"session/turn/enqueue">,
  "entries" | "sender"
>): ParamsOf<"session/turn/enqueue">["entries"] {
  if (entries.length === 0) throw new RequestFailed("invalid_params", "A message needs an entry")
  if (!sender) return entries
  // Makes copies and leaves the request's entries unchanged. Other annotations stay, but an
  // "oska.sender" already among them gives way to the real sender.
  return entries.map((entry) => ({
    ...entry,
    annotations: { ...entry.annotations, "oska.sender": sender }
  }))
}
