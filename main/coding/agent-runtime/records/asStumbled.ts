import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"

/** Of the turn that has ended the runtime again and again. Pages have words for it. */
const RUNTIME_ENDED = "runtime_ended"

/** What the runtime has stored claims that it works on. It waits for its user instead. */
export const asStumbled = <Session extends Pick<AppServerSession, "status">>(
  session: Session
): Session =>
  session.status.type === "running"
    ? { ...session, status: { type: "failed", failureCode: RUNTIME_ENDED } }
    : session

/** The same with its history: the turn can be tried again. */
export function stateAsStumbled(state: AppServerPublicState): AppServerPublicState {
  const { type, activeTurnId } = state.session.status
  if (type !== "running") return state
  const turns = state.turns.map((turn) =>
    turn.id === activeTurnId
      ? { ...turn, status: "failed" as const, error: { code: RUNTIME_ENDED, message: "" } }
      : turn
  )
  return { ...state, session: asStumbled(state.session), turns }
}
