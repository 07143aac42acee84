/*
 * Lays out a run from its header to its end. One display status, derived from the tool call, the
 * definition and the state, decides whether an end header shows, and that in turn hides the start
 * button, the to-do list and the stop button. The steps come from the state alone, so a run can
 * show as ended while its steps are still loading. The input form stands apart, as it may have to
 * outlive the moment the run starts.
 */
import { useMemo, useState, type ComponentType } from "react"
import type {
  WorkflowDefinition,
  WorkflowExecutionRecord
} from "#shared/records/workflows/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { WorkflowRunPart } from "../../message-model/index.ts"
import { getWorkflowHarnessParts } from "../harness-parts/getWorkflowHarnessParts.ts"
import { getWorkflowInputPart } from "../harness-parts/getWorkflowInputPart.ts"
import type { StepTitles } from "../harness-parts/stepProgress.ts"
import { buildExecutionDetailsUrl } from "../headers/buildExecutionDetailsUrl.ts"
import { ExecutionHeader } from "../headers/ExecutionHeader.tsx"
import {
  ExecutionDoneHeader,
  ExecutionFailedHeader,
  ExecutionStartHeader,
  ExecutionStoppedHeader,
  type ExecutionHeaderProps
} from "../headers/executionHeaders.tsx"
import { WorkflowInput } from "../input-actions/WorkflowInput.tsx"
import { WorkflowTodoList } from "../items/WorkflowTodoList.tsx"
import { getDisplayStatus, type WorkflowDisplayStatus } from "../run/runStatus.ts"
import type { FollowedRun } from "../run/useWorkflowExecutionState.ts"
import { isInputShown } from "./getShownRunParts.ts"
import { StartWorkflow } from "./StartWorkflow.tsx"
import { StopWorkflow } from "./StopWorkflow.tsx"
import { WorkflowParts } from "./WorkflowParts.tsx"

/**
 * The state and isMissing come from following the run; the rest is known from the message and the
 * definition.
 */
export interface WorkflowRunViewProps
  extends FollowedRun, Pick<WorkflowRunPart, "workflowToolCall" | "workflowDefaultInput"> {
  readonly definition: WorkflowDefinition
  /** Null until the run has started. */
  readonly workflowExecution: WorkflowExecutionRecord | null
  /** The composer takes what the run wants to read from it. Only the chat's newest answer has it. */
  readonly hasComposer: boolean
}

export function WorkflowRunView({
  definition,
  workflowToolCall,
  workflowExecution,
  workflowDefaultInput,
  state,
  isMissing,
  hasComposer
}: WorkflowRunViewProps) {
  const t = useTranslations("Chat.workflow.run")
  const locale = useLocale()
  const executionId = workflowExecution?.executionId ?? null
  // For example, a tool call with the result "completed" and a null state gives "done": the end
  // header shows at once, without any parts.
  const status = getDisplayStatus(workflowToolCall, definition, executionId, state)
  const titles = useStepTitles()
  // Made again only for a new state, language or set of titles, so other renders keep the same
  // part objects.
  const parts = useMemo(
    () => (state ? getWorkflowHarnessParts({ workflowState: state, titles, locale }) : []),
    [locale, titles, state]
  )
  // Fixed at the first render: true for a run that was there already, false for one that is
  // started from this view.
  const [wasStarted] = useState(executionId !== null)
  // For a run started here, the execution is held back while the state is null, so the input part
  // is built as if nothing had started. With a state, or for a run that was there on mounting, it
  // is passed at once.
  const inputPart = getWorkflowInputPart({
    workflowDefinition: definition,
    workflowDefaultInput,
    workflowStreamedExecutionState: state,
    // The form that has just started the run stays until the run tells what it was started with.
    workflowExecution: state || wasStarted ? workflowExecution : null
  })
  const detailsLink = buildExecutionDetailsUrl({
    workflow: definition,
    workflowExecutionId: executionId
  })
  const header = { workflowLabel: definition.name, detailsLink }
  // Undefined for "waiting_for_input" and "in_progress", which is how the code below tells that
  // the run is not over.
  const EndHeader = endHeaders[status]
  // A run that has not started, or that the service no longer knows, is not running either, so it
  // gets no stop button and no announcement.
  const isRunning = !EndHeader && executionId !== null && !isMissing
  // The status element stays in the page even when empty, because screen readers announce changes
  // of a live region more reliably when it was there before. A missing run keeps its header and
  // gets a note.
  return (
    <section aria-label={definition.name} className="flex flex-col gap-3.5">
      {executionId === null ? (
        <ExecutionHeader label={definition.name} />
      ) : (
        <ExecutionStartHeader {...header} />
      )}
      {inputPart && isInputShown(inputPart, hasComposer) && <WorkflowInput part={inputPart} />}
      {executionId === null && !definition.inputSchema && !EndHeader && <StartWorkflow />}
      {isMissing && <p className="text-ui-sm text-muted">{t("missing")}</p>}
      {/* Once it is over there is nothing left to do. */}
      {!EndHeader && <WorkflowTodoList state={state} />}
      {state && <WorkflowParts state={state} parts={parts} hasComposer={hasComposer} />}
      <div role="status" className="sr-only">
        {isRunning && t(status === "waiting_for_input" ? "waiting" : "working")}
      </div>
      {isRunning && <StopWorkflow />}
      {EndHeader && <EndHeader {...header} />}
    </section>
  )
}

/**
 * A status without an entry counts as not over. A further final status needs a header here, or the
 * stop button stays.
 */
const endHeaders: Readonly<
  Partial<Record<WorkflowDisplayStatus, ComponentType<ExecutionHeaderProps>>>
> = {
  done: ExecutionDoneHeader,
  canceled: ExecutionStoppedHeader,
  failed: ExecutionFailedHeader
}

/**
 * The titles keep their identity until the translations change; a new object at each render would
 * have the parts built anew each time.
 */
function useStepTitles(): StepTitles {
  const t = useTranslations("Chat.workflow.step")
  return useMemo(
    () => ({
      assistant_message: t("assistant_message"),
      sub_agent: t("sub_agent"),
      wait_for_input: t("wait_for_input"),
      working: t("working"),
      connector_auth: t("connector_auth"),
      mcp_app: t("mcp_app")
    }),
    [t]
  )
}
