/*
 * Holds the one loop dialog of a session and the list of loops cancelled here. Components below
 * open the dialog through the controls in the first context, and each opening first closes what
 * was open. A cancelled loop is stored with the id of the latest answer at that moment and goes
 * out through the second context. `LoopCancellations` then shows it under the thread item that has
 * this id.
 */
import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import type { Loop } from "#shared/service/code/sessions.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useCodeSession } from "../live-session/useCodeSession.ts"
import { OnLeave } from "../page-pieces/OnLeave.tsx"
import type { ThreadItem } from "../transcript/threadItems.ts"
import { LoopCancellationFeedback } from "./LoopCancellationFeedback.tsx"
import { LoopDialog } from "./LoopDialog.tsx"

export interface NewLoop {
  readonly prompt: string
  /** Tells in the end whether there is a loop. */
  readonly onClose?: (isCreated: boolean) => void
}

export interface SessionLoopControls {
  readonly openNew: (loop: NewLoop) => void
  readonly openEdit: (loop: Loop) => void
}

interface CancelledLoop {
  readonly loop: Loop
  /** Of the answer that was the last one by then. */
  readonly messageId: string | undefined
}

export type LoopDialogState =
  | ({ readonly kind: "new" } & NewLoop)
  | { readonly kind: "edit"; readonly loop: Loop }

/**
 * Two contexts, so that a cancellation renders the readers of the list again and not those who
 * only hold the controls.
 */
const SessionLoopsContext = createContext<SessionLoopControls | null>(null)
/**
 * The empty default lets `LoopCancellations` render nothing where no provider stands above it.
 */
const CancelledLoopsContext = createContext<readonly CancelledLoop[]>([])

/** Null outside of a session's page. */
export const useSessionLoopControls = (): SessionLoopControls | null =>
  useContext(SessionLoopsContext)

interface SessionLoopsProviderProps {
  readonly sessionId: string
  readonly children: ReactNode
}

/** What is done to the loops of one session. It stands inside a `CodeSessionProvider`. */
export function SessionLoopsProvider({ sessionId, children }: SessionLoopsProviderProps) {
  const { state } = useCodeSession()
  const [dialog, setDialog] = useState<LoopDialogState | null>(null)
  const [cancelled, setCancelled] = useState<readonly CancelledLoop[]>([])
  // Compares objects, not contents: a dialog opened twice for the same loop counts as two.
  const isShown = useSivoStableCallback((opened: LoopDialogState) => opened === dialog)
  /** An answer that comes late leaves a newer dialog open. */
  const close = useSivoStableCallback((ended: LoopDialogState | null, isCreated: boolean) => {
    // `ended` is the state that the caller was opened with. If another has taken its place,
    // neither that one's `onClose` nor the dialog is touched.
    if (ended !== dialog) return
    if (ended?.kind === "new") ended.onClose?.(isCreated)
    setDialog(null)
  })
  // Leaving counts as closing without a loop, so a waiting `onClose` hears false.
  const leave = useSivoStableCallback(() => close(dialog, false))
  // Closing comes first, so the `onClose` of a new loop still being written hears false before the
  // next dialog replaces it. With none open, `close` has nobody to tell.
  const open = useSivoStableCallback((next: LoopDialogState) => {
    close(dialog, false)
    setDialog(next)
  })
  const controls = useMemo<SessionLoopControls>(
    () => ({
      // A fresh object for each call, which is what the comparison in `isShown` and `close` relies
      // on.
      openNew: (loop) => open({ kind: "new", ...loop }),
      openEdit: (loop) => open({ kind: "edit", loop })
    }),
    [open]
  )
  return (
    <SessionLoopsContext value={controls}>
      <CancelledLoopsContext value={cancelled}>{children}</CancelledLoopsContext>
      <OnLeave key={sessionId} onLeave={leave} />
      <LoopDialog
        sessionId={sessionId}
        state={dialog}
        isShown={isShown}
        onClose={close}
        onCancelled={(loop) => {
          // Taken at the moment of cancelling, so the notice stays at that answer when later ones
          // follow. Undefined if the agent hasn't answered yet.
          const messageId = state?.messages.findLast(({ role }) => role === "assistant")?.id
          // Adds to the newest list, so that two loops cancelled in quick succession are both
          // kept.
          setCancelled((others) => [...others, { loop, messageId }])
        }}
      />
    </SessionLoopsContext>
  )
}

interface LoopCancellationsProps {
  readonly sessionId: string | null
  readonly item: ThreadItem
}

/** The loops that were cancelled while this was the last item of the conversation. */
export function LoopCancellations({ sessionId, item }: LoopCancellationsProps) {
  const cancelled = useContext(CancelledLoopsContext)
  // Several loops cancelled after the same answer share its id and appear together, in the order
  // of their cancelling.
  const here = cancelled.filter(({ messageId }) => messageId === getLastMessageId(item))
  if (sessionId === null || here.length === 0) return null
  return (
    <ul className="mx-auto mt-3 w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] text-ui-sm text-muted">
      {here.map(({ loop }) => (
        <LoopCancellationFeedback key={loop.id} sessionId={sessionId} loop={loop} />
      ))}
    </ul>
  )
}

/**
 * An item of loop runs is matched by its latest answer, since the stored id is that of a message.
 */
const getLastMessageId = (item: ThreadItem): string =>
  item.type === "loop-runs" ? item.latestAnswer.id : item.id
