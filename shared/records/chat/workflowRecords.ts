import { z } from "zod"

/** The run that a message hosts, as the service gives it when the run starts. */
export const workflowExecutionSchema = z.object({
  executionId: z.string(),
  workflowVersionId: z.string()
})

/** One version of a workflow. */
export const workflowDefinitionSchema = z.object({
  workflowVersionId: z.string(),
  name: z.string(),
  /** JSON Schema of what a run starts with; null when it needs nothing. */
  inputSchema: z.record(z.string(), z.unknown()).nullable(),
  /** Where the service tells more of the workflow and its runs. */
  detailsUrl: z.string().optional()
})

/** What an answer says of the workflow that it wants to run. */
export const workflowToolCallParameterSchema = z.looseObject({
  workflowVersionId: z.string(),
  workflowName: z.string().optional(),
  /** What the form begins with. */
  input: z.record(z.string(), z.unknown()).optional()
})

export type WorkflowExecutionRecord = z.infer<typeof workflowExecutionSchema>
export type WorkflowDefinition = z.infer<typeof workflowDefinitionSchema>
export type WorkflowToolCallParameters = z.infer<typeof workflowToolCallParameterSchema>
