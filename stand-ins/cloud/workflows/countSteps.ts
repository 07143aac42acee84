import { isRecord } from "#shared/helpers/json-schema/index.ts"
import type { Workflow } from "./Workflow.ts"

/** As many steps as somebody asks for, two hundred a second: shows what a long run costs. */
export const countSteps: Workflow = {
  workflowVersionId: "count-steps-1",
  name: "Count steps",
  inputSchema: {
    type: "object",
    required: ["message"],
    properties: {
      message: {
        type: "string",
        description: "How many steps shall it be?",
        examples: ["10", "500", "1000"]
      }
    }
  },
  begin(run, input) {
    const message = isRecord(input) ? Number.parseInt(String(input["message"]), 10) : 0
    const count = Math.min(Math.max(message || 0, 0), 2000)
    for (let step = 1; step <= count; step++) {
      run.run(`echo ${step}`, String(step), 5)
    }
    run.say(`That was ${count} steps.`).finish()
  }
}
