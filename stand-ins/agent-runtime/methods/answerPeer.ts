/*
 * Answers questions about the sessions that this process holds, and gathers such answers from the
 * other processes too. askEveryone puts one question to answerPeer for its own share and to the
 * peers at the same time, then joins the results with its own answer first. Answering a callback
 * concerns a single session, so askEveryone doesn't offer it.
 */
import { setTimeout as wait } from "node:timers/promises"
import type { AppServerCallbackOutput } from "#shared/desktop/agent-runtime/callbacks.ts"
import type { PendingCallbackEntry } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { ResultOf } from "#shared/desktop/agent-runtime/methods.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { Runtime } from "../sessions/Runtime.ts"

/** What the processes of a home ask each other about the sessions that they hold. */
export interface PeerAnswers {
  readonly asks: readonly PendingCallbackEntry[]
  readonly turns: ResultOf<"session/turnsInFlight/read">["sessions"]
  readonly interrupt: ResultOf<"session/turnsInFlight/interrupt">["sessions"]
  readonly answer: ResultOf<"session/pendingCallback/answer">
}

export type PeerQuestion =
  | { readonly about: "asks" | "turns" | "interrupt" }
  | {
      readonly about: "answer"
      readonly sessionId: string
      readonly callbackId: string
      readonly output: AppServerCallbackOutput
    }

export async function answerPeer(
  { sessions }: Runtime,
  question: PeerQuestion
): Promise<PeerAnswers[PeerQuestion["about"]]> {
  // Sessions with a parent are left out of the turns and interrupts, though their asks are still
  // listed.
  const atWork = [...sessions].filter(({ turn, parent }) => turn && !parent)
  switch (question.about) {
    case "asks":
      return [...sessions].flatMap(({ asks }) => asks.list())
    case "turns":
      return atWork.map(({ record: { id, title } }) => ({ sessionId: id, title, state: "running" }))
    case "interrupt":
      // The turns are interrupted side by side, so many take about as long as one. A turn that
      // stops after 400 ms is "interrupted"; one still busy after 1500 ms is "still_running", but
      // its interrupt goes on, as losing the race doesn't cancel it.
      return Promise.all(
        atWork.map(async ({ record, turn }) => {
          // The asker waits no longer.
          const isStopped = await Promise.race([
            turn?.interrupt().then(() => true),
            wait(1500, false)
          ])
          const outcome = isStopped ? ("interrupted" as const) : ("still_running" as const)
          return { sessionId: record.id, outcome, holder: "client" }
        })
      )
    default:
      try {
        sessions.require(question.sessionId).asks.answer(question.callbackId, question.output)
        return { answered: true }
      } catch (error) {
        // A RequestFailed has a code that the asker can be given as the reason; other errors are
        // passed on.
        if (!(error instanceof RequestFailed)) throw error
        return { answered: false, reason: error.code }
      }
  }
}

/** Asks every process, this one included. */
export async function askEveryone<About extends "asks" | "turns" | "interrupt">(
  runtime: Runtime,
  about: About
): Promise<{
  readonly answers: readonly PeerAnswers[About][]
  readonly unanswered: number[]
}> {
  const [own, { answers, unanswered }] = await Promise.all([
    answerPeer(runtime, { about }),
    runtime.peers.askAll({ about } satisfies PeerQuestion)
  ])
  return { answers: [own, ...answers] as PeerAnswers[About][], unanswered: [...unanswered] }
}
