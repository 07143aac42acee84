/*
 * Keeps the dialog of one session's goal and hands its children the functions that start, edit,
 * pause, resume or clear that goal. A wanted goal is saved at once, or goes through the dialog
 * when it would replace an unfinished one. The dialog's values go to `submit`, which saves them
 * against the goal the dialog was opened for, then closes it or tells of the failure. `dialog`,
 * `submitting` and `visit` together decide what a late answer may still do, since the dialog can
 * be closed or the session left before it comes.
 */
import { createContext, useContext, useMemo, useRef, useState, type ReactNode } from "react"
import type { Goal } from "#shared/service/code/sessions.ts"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { OnLeave } from "../pieces/index.ts"
import { useCodeSession } from "../session/index.ts"
import { isUnfinishedGoal } from "./goalActions.ts"
import { GoalDialog } from "./GoalDialog.tsx"
import type { GoalDialogState, GoalStart, GoalValues } from "./GoalDialogState.ts"
import { forgetGoalFailure, isGoalConflict, useTellGoalFailure } from "./goalFailures.ts"
import { keptGoals, type EnteredGoal, type KeptGoal } from "./keptGoals.ts"
import { useSaveGoal } from "./useSaveGoal.ts"
import { useStopGoal } from "./useStopGoal.tsx"

export interface SessionGoalControls {
  /**
   * Saves without a dialog, unless an unfinished goal would be replaced: then the user is asked
   * first.
   */
  readonly start: (start: GoalStart) => void
  /** Lets the user say more of a goal before it begins. */
  readonly openNew: (start: GoalStart) => void
  readonly openEdit: () => void
  /** Shows again what the end of the app has closed. */
  readonly openKept: (kept: KeptGoal, onStarted: () => void) => void
  readonly confirmClear: () => void
  readonly pause: () => void
  readonly resume: () => void
}

/** Stay the same while the agent works. */
const SessionGoalContext = createContext<SessionGoalControls | null>(null)

/** Null outside of a session's page. */
export const useSessionGoalControls = (): SessionGoalControls | null =>
  useContext(SessionGoalContext)

interface SessionGoalProviderProps {
  readonly sessionId: string
  readonly children: ReactNode
}

/** What is done to the goal of one session. It stands inside a `CodeSessionProvider`. */
export function SessionGoalProvider({ sessionId, children }: SessionGoalProviderProps) {
  const goal = useCodeSession().state?.goal
  // Each opening makes a new object, and its identity tells one dialog from another in `open`,
  // `close` and `isShown`.
  const [dialog, setDialog] = useState<GoalDialogState | null>(null)
  const tellFailure = useTellGoalFailure()
  const entries = keptGoals(useAuthenticatedSession().session)
  const { isSaving, replace, change } = useSaveGoal(sessionId)
  const { confirmClear, pause, resume } = useStopGoal(sessionId, goal, (error) =>
    tellFailure(error)
  )

  /** What is on its way to the service. Its answer tells what becomes of the values, not the end of the dialog. */
  const submitting = useRef<GoalDialogState>(undefined)
  const open = useSivoStableCallback((next: GoalDialogState | null) => {
    // What is on its way is not canceled yet: `submit` calls its `onCanceled` if the service
    // refuses it.
    if (dialog !== submitting.current) dialog?.onCanceled?.()
    setDialog(next)
  })
  const dismiss = useSivoStableCallback(() => open(null))
  /** Grows with each session that was left. */
  const visit = useRef(0)
  // The count must grow here, or a refusal that comes later would offer to open the dialog again
  // in another session.
  const leave = useSivoStableCallback(() => {
    visit.current++
    dismiss()
    forgetGoalFailure()
  })
  // An answer may come when another dialog is already shown. That one stays, as only the dialog
  // that has ended is taken away.
  const close = (ended: GoalDialogState): void =>
    setDialog((shown) => (shown === ended ? null : shown))

  const openReplace = ({ values, restore, onStarted, entered }: GoalStart, current: Goal): void =>
    open({
      mode: { kind: "replace", currentObjective: current.objective },
      initialValues: values,
      expected: current,
      onCanceled: restore,
      onStarted,
      entered
    })

  const start = useSivoStableCallback((wanted: GoalStart) => {
    if (goal && isUnfinishedGoal(goal)) {
      openReplace(wanted, goal)
      return
    }
    // `goal` is complete or missing here. As the second argument of `then`, the handler hears only
    // of a failed save, so an error thrown by `onStarted` doesn't restore the input of a goal that
    // was set.
    replace(wanted.values, goal).then(wanted.onStarted, (error: unknown) => {
      tellFailure(error)
      wanted.restore()
    })
  })

  const openNew = useSivoStableCallback((wanted: GoalStart) => {
    if (goal && isUnfinishedGoal(goal)) openReplace(wanted, goal)
    else {
      // What a start calls `restore` is `onCanceled` to the dialog; `onStarted` and `entered` pass
      // through under their own names.
      const { values: initialValues, restore: onCanceled, ...others } = wanted
      open({ mode: { kind: "new" }, initialValues, expected: goal, onCanceled, ...others })
    }
  })

  // Without `values` the dialog begins with the goal as it is now. A cost budget that is undefined
  // becomes null, the form for none.
  const openEdit = useSivoStableCallback((values?: GoalValues, entered?: EnteredGoal) => {
    if (!goal) return
    const { objective, tokenBudget, costBudgetUsd = null } = goal
    const initialValues = values ?? { objective, tokenBudget, costBudgetUsd }
    open({ mode: { kind: "edit" }, initialValues, expected: goal, entered })
  })
  const openKept = useSivoStableCallback(
    ({ entered, isEdit, begunWith }: KeptGoal, onStarted: () => void) => {
      // An edit can only go on while its goal is unfinished. Otherwise the kept text is offered as
      // a new goal, or as a replacement if `openNew` finds an unfinished one.
      if (isEdit && goal && isUnfinishedGoal(goal)) {
        openEdit(undefined, entered)
        return
      }
      const values = { objective: begunWith, tokenBudget: null, costBudgetUsd: null }
      openNew({ values, restore: () => {}, onStarted, entered })
    }
  )

  /** Shows again what was entered, against the goal as it is by then. */
  const openAgain = useSivoStableCallback(
    ({ mode, onStarted }: GoalDialogState, values: GoalValues) => {
      if (mode.kind === "edit" && isUnfinishedGoal(goal)) openEdit(values)
      else openNew({ values, restore: () => {}, onStarted })
    }
  )

  // Asked after the wait in `submit`, whose own `dialog` is still the one of the render that began
  // it.
  const isShown = useSivoStableCallback((state: GoalDialogState) => state === dialog)
  const submit = async (submitted: GoalDialogState, values: GoalValues): Promise<void> => {
    const { mode, expected, onCanceled, onStarted } = submitted
    const begunIn = visit.current
    submitting.current = submitted
    try {
      await (mode.kind === "edit" && expected
        ? change(values, expected)
        : replace(values, expected))
    } catch (error) {
      // Released before anything is closed or opened again, so that a later cancel of this dialog
      // counts as one.
      submitting.current = undefined
      const isClosed = !isShown(submitted)
      // A refusal other than a conflict leaves an open dialog as it is, for another try. After a
      // conflict it must close, because the goal it expects is outdated.
      const isOver = isClosed || isGoalConflict(error)
      // Another session must not be offered what was meant for this one.
      const canOpenAgain = isOver && visit.current === begunIn
      // Dismissing had spared the entry while the answer was open. Now the values live on in the
      // toast's action instead.
      if (isClosed && canOpenAgain) entries.forget(sessionId)
      tellFailure(error, canOpenAgain ? () => openAgain(submitted, values) : undefined)
      if (!isOver) return
      onCanceled?.()
      close(submitted)
      return
    }
    submitting.current = undefined
    entries.forget(sessionId)
    // `close` goes past `open`, which would call `onCanceled` for a goal that was saved.
    close(submitted)
    onStarted?.()
  }

  // `openEdit` is wrapped so that an argument from a caller, such as a click event, can't arrive
  // as `values`.
  const controls = useMemo<SessionGoalControls>(
    () => ({ start, openNew, openEdit: () => openEdit(), openKept, confirmClear, pause, resume }),
    [start, openNew, openEdit, openKept, confirmClear, pause, resume]
  )
  return (
    <SessionGoalContext value={controls}>
      {children}
      <OnLeave key={sessionId} onLeave={leave} />
      <GoalDialog
        state={dialog}
        isSubmitting={isSaving}
        onSubmit={(submitted, values) => void submit(submitted, values)}
        onDismiss={() => {
          // The service may still refuse what is on its way.
          if (dialog !== submitting.current) entries.forget(sessionId)
          dismiss()
        }}
        onEntered={({ mode, initialValues }, entered) =>
          entries.write(sessionId, {
            entered,
            isEdit: mode.kind === "edit",
            begunWith: initialValues.objective
          })
        }
      />
    </SessionGoalContext>
  )
}
