/*
 * Fills WorkflowInputForm for a step that waits, and sends what is submitted to the answer
 * function of the run's context, together with the schema it was asked with.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"
import { WorkflowInputForm, type WorkflowInputProps } from "./WorkflowInputForm.tsx"

export interface WorkflowUserInputActionProps extends WorkflowInputProps {
  /** The id of the step that waits. */
  readonly customTaskId: string
  readonly workflowExecutionId: string
}

/** Answers a step that waits. */
export function WorkflowUserInputAction({
  customTaskId,
  hiddenFields,
  schema,
  defaultValue,
  inputValidated
}: WorkflowUserInputActionProps) {
  const t = useTranslations("Chat.workflow.input")
  const { answer } = useWorkflowRun()
  // The step's id serves twice: it keeps the drafts of several questions apart, and it tells
  // answer which step is meant.
  return (
    <WorkflowInputForm
      hiddenFields={hiddenFields}
      schema={schema}
      defaultValue={defaultValue}
      inputValidated={inputValidated}
      title={inputValidated ? t("answered_title") : t("answer_title")}
      asked={customTaskId}
      submitLabel={t("answer")}
      onSubmit={(input) => answer({ taskId: customTaskId, schema, input })}
    />
  )
}
