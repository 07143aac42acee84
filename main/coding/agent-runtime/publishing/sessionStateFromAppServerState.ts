import type { CodeSessionState } from "#shared/service/code/messages.ts"
import type { Goal } from "#shared/service/code/sessions.ts"
import { queueItemFromAppServer } from "../input/queueItemFromAppServer.ts"
import { messagesFromAppServerState } from "../messages/messagesFromAppServerState.ts"
import { activeTurnFromAppServerState } from "../records/activeTurnFromAppServerState.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"

/** An open session as its page shows it, with the messages from a turn on. */
export function sessionStateFromAppServerState(
  state: AppServerPublicState,
  codeSessionId: string,
  fromTurn?: number
): CodeSessionState {
  const { session, activeCallbacks, backgroundProcesses, childSessions, turnQueue } = state
  const { contextWindow, integrationWarnings, sessionNotices, promptSuggestion } = state
  const { failureCode, failureReason } = session.status
  const activeTurn = activeTurnFromAppServerState(state)
  return {
    status: pageStatus(session.status.type),
    ...(failureCode !== undefined && { failureCode }),
    ...(failureReason !== undefined && { failureReason }),
    messages: messagesFromAppServerState(state, codeSessionId, fromTurn),
    ...(activeTurn && { activeTurn }),
    ...(turnQueue && {
      turnQueue: {
        paused: turnQueue.paused,
        // One without a message has nothing to show, and must not cost the whole page.
        items: turnQueue.items
          .filter(({ entries }) => entries.length > 0)
          .map((item) => queueItemFromAppServer(item))
      }
    }),
    pendingCallbackIds: activeCallbacks.map(({ callbackId }) => callbackId),
    // Frozen, but of the same form.
    ...(session.goal && { goal: session.goal as Goal }),
    backgroundProcesses: [...backgroundProcesses],
    subagents: childSessions.map(({ id, agentType, status }) => ({
      id,
      name: agentType,
      status: subagentStatus(status.type)
    })),
    ...(integrationWarnings && { integrationWarnings: [...integrationWarnings] }),
    ...(sessionNotices && { sessionNotices: [...sessionNotices] }),
    ...(promptSuggestion && { promptSuggestion }),
    ...(contextWindow && { contextWindow })
  }
}

/** One that has done its work, or asks for something, waits for the user. */
const pageStatus = (
  type: AppServerPublicState["session"]["status"]["type"]
): CodeSessionState["status"] =>
  type === "idle" || type === "blocked" ? "waiting" : (type as CodeSessionState["status"])

const subagentStatus = (type: string): string =>
  type === "blocked" ? "waiting" : type === "running" || type === "failed" ? type : "idle"
