/*
 * Fills WorkflowInputForm for the input that a run begins with, and hands the submitted value to
 * the start function of the run's context.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"
import { WorkflowInputForm, type WorkflowInputProps } from "./WorkflowInputForm.tsx"

export interface WorkflowStartActionProps extends WorkflowInputProps {
  readonly workflowVersionId: string
}

/** Starts a run with what it needs to know. */
export function WorkflowStartAction({
  hiddenFields,
  schema,
  defaultValue,
  inputValidated
}: WorkflowStartActionProps) {
  const t = useTranslations("Chat.workflow.input")
  const { start } = useWorkflowRun()
  // The word "start" goes into the draft's key, where the answering form puts a step's id, so
  // their drafts stay apart.
  return (
    <WorkflowInputForm
      hiddenFields={hiddenFields}
      schema={schema}
      defaultValue={defaultValue}
      inputValidated={inputValidated}
      title={inputValidated ? t("started_title") : t("start_title")}
      asked="start"
      submitLabel={t("start")}
      onSubmit={start}
    />
  )
}
