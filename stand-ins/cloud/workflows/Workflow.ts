import type { WorkflowDefinition } from "#shared/records/workflows/index.ts"
import type { RunWriter } from "./RunWriter.ts"

/** An automation that the service knows. */
export interface Workflow extends WorkflowDefinition {
  readonly begin: (run: RunWriter, input: unknown) => void
  /** What follows when somebody has answered the question with that number, from 0. */
  readonly goOn?: (run: RunWriter, question: number, input: unknown) => void
}
