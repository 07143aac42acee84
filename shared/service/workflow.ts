import { z } from "zod"
import { workflowDefinitionSchema, workflowExecutionSchema } from "../records/workflows/index.ts"
import { procedure, router } from "./procedures.ts"

/** The answer that hosts the run. It hosts one: a second start gives the same run. */
const assistantMessageKey = z.object({ chatId: z.string(), id: z.string(), version: z.int() })
const hosted = z.object({ workflowVersionId: z.string(), assistantMessageKey })

const startRequest = hosted.extend({ input: z.unknown() })
const answerRequest = hosted.extend({
  executionId: z.string(),
  /** The id of the step that waits. */
  taskId: z.string(),
  input: z.unknown()
})
const cancelRequest = hosted.extend({
  /** For a message without a tool call that tells how the run ended. */
  skipMessageToolCallUpdateOnCompletion: z.boolean()
})

const running = z.object({ workflowExecution: workflowExecutionSchema })

export type WorkflowMessageKey = z.infer<typeof assistantMessageKey>
export type WorkflowStartRequest = z.infer<typeof startRequest>
export type WorkflowAnswerRequest = z.infer<typeof answerRequest>
export type WorkflowCancelRequest = z.infer<typeof cancelRequest>

export interface WorkflowHandlers {
  readonly get: (workflowVersionId: string) => z.infer<typeof workflowDefinitionSchema>
  readonly start: (request: WorkflowStartRequest) => z.infer<typeof running>
  readonly answer: (request: WorkflowAnswerRequest) => z.infer<typeof running>
  readonly cancel: (request: WorkflowCancelRequest) => void
}

/** What happens in a run comes over a stream of its own: `runEventsPath`. */
export const workflowRouter = (handlers: WorkflowHandlers) =>
  router({
    get: procedure
      .input(z.object({ workflowVersionId: z.string() }))
      .output(workflowDefinitionSchema)
      .query(({ input }) => handlers.get(input.workflowVersionId)),
    start: procedure
      .input(startRequest)
      .output(running)
      .mutation(({ input }) => handlers.start(input)),
    answer: procedure
      .input(answerRequest)
      .output(running)
      .mutation(({ input }) => handlers.answer(input)),
    cancel: procedure.input(cancelRequest).mutation(({ input }) => handlers.cancel(input))
  })
