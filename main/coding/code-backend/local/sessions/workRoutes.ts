/*
 * Passes goals, loops, subagents, background processes and MCP app requests on to the runtime
 * session they belong to. Goal and loop routes open the session if need be, while stopping
 * subagents acts only on one that is already attached. Process routes look up the live owner of
 * the id, and app requests run under retirement's duringMcpAppRequest. Requests built here take
 * their session id from the live state and not from the caller.
 */
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import { sideWorkMethods } from "#shared/desktop/agent-runtime/sideWork.ts"
import type { LoopSchedule } from "#shared/service/code/sessions.ts"
import {
  backgroundProcessOutputFromAppServer,
  type AttachedAppServerSession
} from "../../../agent-runtime/index.ts"
import type { LocalSessions } from "../LocalCode.ts"
import type { Answer, Input, SessionsBackend } from "./SessionsBackend.ts"

/** What goes on beside the conversation: goals, loops, helpers, processes, pages of apps. */
export function makeWorkRoutes(backend: SessionsBackend) {
  const { attachedSessions, retirement } = backend

  // Pausing and resuming are the same goals/set request with a fixed status. The status is spread
  // in last, so nothing in the input can override it.
  const changeGoal =
    (status: "active" | "paused") =>
    async ({ sessionId, ...goal }: Input<"pauseGoal">): Answer<"pauseGoal"> =>
      setGoal(await attachedSessions.require(sessionId, "sendMessage"), { ...goal, status })

  return {
    async setGoal({ sessionId, ...goal }: Input<"setGoal">): Answer<"setGoal"> {
      // This calls the function at the end of the module and not the route itself, since a
      // method's name isn't in scope in its own body.
      return setGoal(await attachedSessions.require(sessionId, "sendMessage"), goal)
    },
    pauseGoal: changeGoal("paused"),
    resumeGoal: changeGoal("active"),
    async clearGoal({ sessionId, ...goal }: Input<"clearGoal">): Answer<"clearGoal"> {
      const { connection, state } = await attachedSessions.require(sessionId, "sendMessage")
      // The id comes last and is taken from the open session's state, so it wins over anything in
      // the input.
      await connection.request("goals/clear", { ...goal, sessionId: state.session.id })
    },

    async createLoop({ sessionId, ...loop }: Input<"createLoop">): Answer<"createLoop"> {
      const session = await attachedSessions.require(sessionId, "sendMessage")
      // The schedule is spread over the loop, so that both of its keys are there even if the page
      // sent only one.
      return session.createLoop({ ...loop, ...scheduleOf(loop) })
    },
    async updateLoop({ sessionId, ...loop }: Input<"updateLoop">): Answer<"updateLoop"> {
      const session = await attachedSessions.require(sessionId, "sendMessage")
      return session.updateLoop({ ...loop, ...scheduleOf(loop) })
    },
    async deleteLoop({ sessionId, loopId }: Input<"deleteLoop">): Answer<"deleteLoop"> {
      return (await attachedSessions.require(sessionId, "sendMessage")).deleteLoop(loopId)
    },

    async stopSubagents({ sessionId }: Input<"stopSubagents">): Answer<"stopSubagents"> {
      // Nothing of a closed session works.
      await attachedSessions.get(sessionId)?.stopSubagents()
    },

    async stopBackgroundProcess({
      sessionId,
      processId
    }: Input<"stopBackgroundProcess">): Answer<"stopBackgroundProcess"> {
      // The id may be that of a subagent. The request goes to whichever live session owns it,
      // under that session's own id.
      const live = await attachedSessions.requireLiveOwner(sessionId, "interrupt")
      await live.connection.request("session/backgroundProcess/stop", {
        sessionId: live.state.session.id,
        processId
      })
    },

    async readBackgroundProcessOutput({
      sessionId,
      ...place
    }: Parameters<LocalSessions["readBackgroundProcessOutput"]>[0]) {
      const method = "session/backgroundProcess/readOutput"
      // Reading output asks only for "view", whereas stopping the process asks for "interrupt".
      const live = await attachedSessions.requireLiveOwner(sessionId, "view")
      const output = await live.connection.requestParsed(
        method,
        { ...place, sessionId: live.state.session.id },
        sideWorkMethods[method].result
      )
      return backgroundProcessOutputFromAppServer(output)
    },

    readMcpAppResource: ({ sessionId, server, uri }: Input<"readMcpAppResource">) =>
      retirement.duringMcpAppRequest(sessionId, ({ connection, state }) => {
        // Naming the method once as a constant keeps the request and the schema that checks its
        // answer on the same entry of sideWorkMethods.
        const method = "session/mcpApp/readResource"
        const params = { sessionId: state.session.id, server, uri }
        return connection.requestParsed(method, params, sideWorkMethods[method].result)
      }),

    callMcpAppTool: ({ sessionId, ...call }: Input<"callMcpAppTool">): Answer<"callMcpAppTool"> =>
      retirement.duringMcpAppRequest(
        sessionId,
        (session) => session.callMcpAppTool(call) as Answer<"callMcpAppTool">
      )
  }
}

/**
 * Always returns both keys. A loop with intervalSeconds 300 and no cron gives { intervalSeconds:
 * 300, cron: undefined }, so the unused kind of schedule is named explicitly and not just missing.
 */
const scheduleOf = ({ intervalSeconds, cron }: LoopSchedule): LoopSchedule => ({
  intervalSeconds,
  cron
})

/**
 * The one place where goals are written: the set, pause and resume routes all end here. The
 * runtime's answer is cut down to the goal.
 */
async function setGoal(
  { connection, state }: AttachedAppServerSession,
  change: Omit<ParamsOf<"goals/set">, "sessionId">
) {
  const method = "goals/set"
  const params = { ...change, sessionId: state.session.id }
  const { goal } = await connection.requestParsed(method, params, sideWorkMethods[method].result)
  return { goal }
}
