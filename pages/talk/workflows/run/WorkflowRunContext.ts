import { createContext, useContext } from "react"
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"

/** What can be done with the run around a component. */
export interface WorkflowRunActions {
  /** Starts the run. Rejects when the service did not take it: what was typed can then be sent again. */
  readonly start: (input: unknown) => Promise<void>
  /**
   * Answers a step that waits. The step counts as answered at once, and waits again when the service did
   * not take the answer: then this rejects, too.
   */
  readonly answer: (answer: WorkflowAnswer) => Promise<void>
  /** Ends the run where it is. Rejects when the service did not hear of it. */
  readonly cancel: () => Promise<void>
  /** Tells the run from all others, also before it has started. */
  readonly name: string
  /** Nobody may answer in a chat that can only be read. */
  readonly isReadOnly: boolean
}

export interface WorkflowAnswer {
  /** The id of the step. */
  readonly taskId: string
  readonly schema: JsonSchema
  readonly input: unknown
}

export const WorkflowRunContext = createContext<WorkflowRunActions | null>(null)

export function useWorkflowRun(): WorkflowRunActions {
  const run = useContext(WorkflowRunContext)
  if (!run) throw new Error("There is no workflow around this component")
  return run
}
