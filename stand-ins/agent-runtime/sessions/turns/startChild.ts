/*
 * Runs a part of a turn's work in a new session that takes over its parent's folders, approval
 * policy and, where set, model. The caller gets the child's id at once and a promise that settles
 * when the child's turn has ended. Aborting the parent's turn interrupts the child.
 */
import type { ChildOrder, ChildResult, ChildSession } from "../../tools/TurnHost.ts"
import type { RunningTurn } from "./RunningTurn.ts"

/** Gives a part of the work to a session of its own, whose result comes back into this history. */
export function startChild(turn: RunningTurn, { agent, task, run }: ChildOrder): ChildSession {
  turn.assertRunning()
  const parent = turn.session
  // Paths grow with depth: "a" under a session without a path is "default/a", and its own child
  // "b" is "default/a/b".
  const agentPath = `${parent.details.agentPath ?? "default"}/${agent}`
  const { workspaceRoots, accessRoots, isTrusted, approvalPolicy, modelAlias } = parent.details
  const child = parent.runtime.sessions.create(
    {
      title: agent,
      parentSessionId: parent.record.id,
      ...(parent.record.cwd !== undefined && { cwd: parent.record.cwd })
    },
    {
      workspaceRoots,
      accessRoots,
      isTrusted,
      approvalPolicy,
      agentPath,
      ...(modelAlias !== undefined && { modelAlias })
    },
    { parent }
  )
  let output = ""
  const work = child.beginTurn(
    {
      type: "message",
      role: "user",
      sessionId: child.record.id,
      content: [{ type: "text", text: task }]
    },
    {
      work: async (host) => {
        // Stays "" when `run` throws, so the result then carries no output.
        output = await run(host)
      }
    }
  )
  const stop = (): void => void work.interrupt("Its parent was stopped")
  turn.signal.addEventListener("abort", stop, { once: true })

  const finish = async (): Promise<ChildResult> => {
    const { status, message } = await work.ended
    turn.signal.removeEventListener("abort", stop)
    child.history.log.close()
    const outcome = status === "interrupted" ? "cancelled" : status
    // A leaving parent gets no entry in its history, though the promise still settles with the
    // result.
    if (!parent.isLeaving) {
      const turnId = turn.id
      parent.writer.add<"agent_result">({
        type: "agent_result",
        turnId,
        outcome,
        agentPath,
        message,
        output
      })
    }
    return { outcome, message, output }
  }
  // `finish` starts here, so the cleanup and the entry don't depend on anyone awaiting the result.
  return { sessionId: child.record.id, agentPath, result: finish() }
}
