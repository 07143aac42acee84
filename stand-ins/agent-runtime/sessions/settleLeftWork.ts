import type { AppServerBackgroundProcess } from "#shared/desktop/agent-runtime/sessions.ts"
import { endEntry } from "./endEntry.ts"
import type { LiveSession } from "./LiveSession.ts"
import { isAtWork } from "./sessionState.ts"

/**
 * Puts in order what a process has left that ended in the middle of its work: half a text becomes a
 * draft, and a tool counts as stopped. The turn itself runs again, but not before the user has answered
 * what it had asked.
 */
export function settleLeftWork(session: LiveSession): void {
  const { history, writer, details, record } = session
  const open = history.readOpen()
  const isRunning = details.backgroundProcesses.some(({ status }) => status === "running")
  if (!isAtWork(record.status) && open.length === 0 && !isRunning) return
  session.runtime.database.atOnce(() => {
    const { activeTurnId } = record.status
    const turn = activeTurnId === undefined ? undefined : history.readTurn(activeTurnId)
    const isOwed = turn?.status === "in_progress"
    const activeCallbacks = isOwed ? details.activeCallbacks : []
    const awaited = new Set(
      activeCallbacks.flatMap(({ callbackId, relatedEntryId }) => [callbackId, relatedEntryId])
    )
    for (const entry of open) {
      const isText = entry.type === "message" || entry.type === "reasoning"
      const isAwaited = awaited.has(entry.type === "callback" ? entry.callbackId : entry.id)
      writer.put(
        isAwaited ? entry : { ...endEntry(entry), ...(isText && { isRetriedDraft: true }) }
      )
    }
    const [input] = details.inputs
    if (turn && input !== undefined) writer.putTurn({ ...turn, inputEntryId: input })
    session.change(
      // A session that waits for its user goes on doing so.
      activeCallbacks.length > 0
        ? {}
        : { status: isOwed ? { type: "running", activeTurnId: turn.id } : session.idleStatus() },
      {
        activeCallbacks,
        backgroundProcesses: details.backgroundProcesses.map(stopped)
      }
    )
    for (const subagent of session.runtime.store.subagentsOf(session.conversation)) {
      if (!subagent.owesReply) continue
      const status = { type: "failed", failureReason: "Its runtime has ended" } as const
      session.runtime.store.change(subagent.record.id, { status }, { activeCallbacks: [] })
    }
  })
}

const stopped = (process: AppServerBackgroundProcess): AppServerBackgroundProcess =>
  process.status === "running" ? { ...process, status: "stopped" } : process
