import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { PageStore } from "../../../service/account-change/index.ts"

type Turn = NonNullable<CodeSessionState["activeTurn"]>

/** By session, the turn that somebody has asked to stop. */
const stoppedTurns = new PageStore<ReadonlyMap<string, Turn>>(new Map())

export interface StopUpdate {
  readonly sessionId: string
  readonly activeTurn: Turn | undefined
  readonly isInterruptPending: boolean
  /** Of the page: the session whose stop was on its way the last time. */
  readonly interruptPendingSessionRef: { current: string | null }
}

/** Gives the turn that is being stopped, also when another one has begun meanwhile. */
export function updateStoppedTurn({
  sessionId,
  activeTurn,
  isInterruptPending,
  interruptPendingSessionRef: pendingSession
}: StopUpdate): Turn | null {
  const wasInterruptPending = pendingSession.current === sessionId
  const known = stoppedTurns.get().get(sessionId)
  const keep = (turn: Turn | undefined): void => {
    if (turn === known) return
    const next = new Map(stoppedTurns.get())
    if (turn) next.set(sessionId, turn)
    else next.delete(sessionId)
    stoppedTurns.set(next)
  }
  if (!activeTurn) keep(undefined)
  else if (isInterruptPending) {
    if (!wasInterruptPending) keep(activeTurn)
    pendingSession.current = sessionId
  } else {
    if (wasInterruptPending || known?.id !== activeTurn.id) keep(undefined)
    pendingSession.current = null
  }
  return stoppedTurns.get().get(sessionId) ?? null
}
