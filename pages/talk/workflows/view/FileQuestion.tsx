/*
 * Asks whether a run may touch files and sends "allow" or "deny" as the answer to the waiting
 * step. The step's id names the task, and its input schema goes back along with the answer.
 */
import type { WorkflowStepOf } from "#shared/records/workflows/index.ts"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useIsArmed } from "../../asking/index.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"

interface FileQuestionProps {
  readonly step: WorkflowStepOf<"wait_for_input">
}

/** Asks for leave to touch the files above. It goes as soon as it is answered. */
export function FileQuestion({ step: { id: taskId, result } }: FileQuestionProps) {
  const t = useTranslations("Chat.workflow.run")
  const { answer, isReadOnly } = useWorkflowRun()
  const isArmed = useIsArmed(taskId)
  if (isReadOnly) return null
  // A step without a result still can be answered, with an empty schema and no description.
  const schema = result?.input_schema ?? {}
  const { description } = schema
  // Returns the click handler for one of the two answers. A click does nothing while the question
  // is not armed; a failed answer shows a toast and leaves the buttons in place for another try.
  const say = (confirmation: "allow" | "deny") => () => {
    if (!isArmed) return
    answer({ taskId, schema, input: { confirmation } }).catch(() => toast.error(t("answer_failed")))
  }
  return (
    <div role="group" aria-label={t("files_question")} className="mt-1 mb-1.5 text-ui-sm">
      {typeof description === "string" && (
        <p dir="auto" className="mb-1.5 wrap-anywhere text-muted">
          {description}
        </p>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <span className="me-1">{t("files_question")}</span>
        <SivoButton onClick={say("allow")}>{t("allow")}</SivoButton>
        <SivoButton variant="ghost" onClick={say("deny")}>
          {t("deny")}
        </SivoButton>
      </div>
    </div>
  )
}
