import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { readRefusal, getBadRequestMessage } from "../failures/index.ts"
import { SESSION_GOAL_OBJECTIVE_MAX_LENGTH } from "./goalActions.ts"

/** Somebody else, or the agent, has changed the goal meanwhile. */
export const isGoalConflict = (error: unknown): boolean => readRefusal(error)["code"] === "CONFLICT"

const TOAST_ID = "goal-failure"

export const forgetGoalFailure = (): void => toast.dismiss(TOAST_ID)

/** Tells why a goal stays as it is. `openAgain` leads back to what was entered. */
export function useTellGoalFailure(): (error: unknown, openAgain?: () => void) => void {
  const t = useTranslations("Code.session.goal")
  return (error, openAgain) => {
    const title = isGoalConflict(error)
      ? t("errors.conflict")
      : isObjectiveRefused(error)
        ? t("dialog.validation.objective_max_length", { max: SESSION_GOAL_OBJECTIVE_MAX_LENGTH })
        : (getBadRequestMessage(error) ?? t("errors.generic"))
    const actions = openAgain && [{ children: t("errors.open_again"), onClick: openAgain }]
    toast.error({ title, ...(actions && { actions }) }, { id: TOAST_ID })
  }
}

/** Issues of the runtime name a field by its path, those of other services by its name alone. */
export function isObjectiveRefused(error: unknown): boolean {
  const issues = readRefusal(error)["inputIssues"]
  return (
    Array.isArray(issues) &&
    issues.some((issue) => isRecord(issue) && [issue["path"]].flat().at(-1) === "objective")
  )
}
