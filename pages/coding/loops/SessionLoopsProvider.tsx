import { createContext, useContext, useMemo, useRef, useState, type ReactNode } from "react"
import type { Loop } from "#shared/service/code/sessions.ts"
import { toast, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { OnLeave } from "../pieces/index.ts"
import { addTranscriptFeedback, useCodeSession } from "../session/index.ts"
import { keptLoops, type EnteredLoop } from "./keptLoops.ts"
import { LoopCancellationFeedback } from "./LoopCancellationFeedback.tsx"
import { LoopDialog } from "./LoopDialog.tsx"
import { saveErrorOf } from "./saveErrorOf.ts"
import { useDescribeSaveError } from "./useDescribeSaveError.ts"

export interface NewLoop {
  readonly prompt: string
  /** Tells in the end whether there is a loop. */
  readonly onClose?: (isCreated: boolean) => void
  /** What was entered the last time, where that was not saved. */
  readonly entered?: EnteredLoop
}

export interface SessionLoopControls {
  readonly openNew: (loop: NewLoop) => void
  readonly openEdit: (loop: Loop, entered?: EnteredLoop) => void
}

export type LoopDialogState =
  | ({ readonly kind: "new" } & NewLoop)
  | { readonly kind: "edit"; readonly loop: Loop; readonly entered?: EnteredLoop | undefined }

const FAILURE_TOAST_ID = "loop-failure"

const SessionLoopsContext = createContext<SessionLoopControls | null>(null)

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
  const t = useTranslations("Code.session.loops")
  const describe = useDescribeSaveError()
  const entries = keptLoops(useAuthenticatedSession().session)
  /** What is on its way to the service. Its answer tells whether there is a loop, not the end of the dialog. */
  const saving = useRef<LoopDialogState>(undefined)
  /** An answer that comes late leaves a newer dialog open. */
  const close = useSivoStableCallback((ended: LoopDialogState, isCreated: boolean) => {
    if (ended.kind === "new" && ended !== saving.current) ended.onClose?.(isCreated)
    setDialog((shown) => (shown === ended ? null : shown))
  })
  /** Grows with each session that was left. */
  const visit = useRef(0)
  const leave = useSivoStableCallback(() => {
    visit.current++
    if (dialog) close(dialog, false)
    toast.dismiss(FAILURE_TOAST_ID)
  })
  const open = useSivoStableCallback((next: LoopDialogState) => {
    if (dialog) close(dialog, false)
    setDialog(next)
  })
  const isShown = useSivoStableCallback((opened: LoopDialogState) => opened === dialog)
  const follow = async (
    saved: LoopDialogState,
    entered: EnteredLoop,
    answer: Promise<unknown>
  ): Promise<void> => {
    const begunIn = visit.current
    saving.current = saved
    try {
      await answer
    } catch (error) {
      saving.current = undefined
      if (isShown(saved)) throw error
      // Another session must not be offered what was meant for this one.
      const isHere = visit.current === begunIn
      if (isHere) entries.forget(sessionId)
      const openAgain = () => open({ ...saved, entered })
      toast.error(
        {
          title: describe(saveErrorOf(error, saved.kind === "edit")),
          ...(isHere && { actions: [{ children: t("open_again"), onClick: openAgain }] })
        },
        { id: FAILURE_TOAST_ID }
      )
      close(saved, false)
      return
    }
    saving.current = undefined
    entries.forget(sessionId)
    close(saved, true)
  }
  const dismiss = (ended: LoopDialogState, isCreated: boolean): void => {
    // The service may still refuse what is on its way.
    if (ended !== saving.current) entries.forget(sessionId)
    close(ended, isCreated)
  }
  const controls = useMemo<SessionLoopControls>(
    () => ({
      openNew: (loop) => open({ kind: "new", ...loop }),
      openEdit: (loop, entered) => open({ kind: "edit", loop, entered })
    }),
    [open]
  )
  return (
    <SessionLoopsContext value={controls}>
      {children}
      <OnLeave key={sessionId} onLeave={leave} />
      <LoopDialog
        sessionId={sessionId}
        state={dialog}
        onSave={follow}
        onClose={dismiss}
        onEntered={(changed, entered) => {
          const [loopId, begunWith] =
            changed.kind === "edit" ? [changed.loop.id, ""] : [null, changed.prompt]
          entries.write(sessionId, { entered, loopId, begunWith })
        }}
        onCancelled={(loop) =>
          addTranscriptFeedback(queryClient, sessionId, {
            key: `loop-cancel:${loop.id}`,
            afterTurn: state?.messages.at(-1)?.turn ?? null,
            content: <LoopCancellationFeedback sessionId={sessionId} loop={loop} />
          })
        }
      />
    </SessionLoopsContext>
  )
}
