/*
 * Pauses, resumes or clears the goal of a session, the last only after the user confirms. Each
 * call names the goal it is meant for, and does nothing when there is none. Failures reach the
 * caller through `onError` of the mutations.
 */
import type { Goal } from "#shared/service/code/sessions.ts"
import { useSivoConfirmDialog, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useClearSessionGoal, usePauseSessionGoal, useResumeSessionGoal } from "./goalChanges.ts"

/** Lets a goal rest, go on, or go. The functions stay the same. */
export function useStopGoal(
  sessionId: string,
  goal: Goal | null | undefined,
  onError: (error: unknown) => void
) {
  const t = useTranslations("Code.session.goal")
  const { confirm } = useSivoConfirmDialog()
  const clearGoal = useClearSessionGoal({ onError })
  const pauseGoal = usePauseSessionGoal({ onError })
  const resumeGoal = useResumeSessionGoal({ onError })

  const confirmClear = useSivoStableCallback(() => {
    if (!goal) return
    // Read when the dialog opens, so that confirming clears the goal whose objective was shown,
    // even if another has taken its place since.
    const { goalId: expectedGoalId, objective } = goal
    confirm({
      title: t("clear_dialog.title"),
      description: (
        <span className="wrap-anywhere">{t("clear_dialog.description", { objective })}</span>
      ),
      confirm: {
        label: t("clear_dialog.confirm"),
        isDestructive: true,
        // The mutation tells of its failure.
        onClick: () => clearGoal.mutateAsync({ sessionId, expectedGoalId }).catch(() => {})
      }
    })
  })
  // `onError` has already told of a failure; the empty `catch` only keeps the rejected promise
  // from being reported as unhandled.
  const changeWith = ({ mutateAsync }: typeof pauseGoal | typeof resumeGoal): void => {
    if (goal) mutateAsync({ sessionId, expectedGoalId: goal.goalId }).catch(() => {})
  }
  const pause = useSivoStableCallback(() => changeWith(pauseGoal))
  const resume = useSivoStableCallback(() => changeWith(resumeGoal))
  return { confirmClear, pause, resume }
}
