/*
 * Answers with a sentence and a workflow call that is itself done, while its public result still
 * says that the workflow is running.
 */
import type { Scene } from "./Scene.ts"

/** Hands the work to a workflow, which asks for what it needs. */
export const workflows: Scene = {
  name: "workflows",
  asksFor: /weekly numbers|count steps/i,
  title: (question) => (isCount(question) ? "Counting steps" : "Weekly numbers"),
  suggestion: {
    title: "Add up the weekly numbers",
    content: "Run the weekly numbers of the farm shop."
  },
  answer(answer, { text }) {
    const [workflowName, workflowVersionId] = isCount(text)
      ? ["Count steps", "count-steps-1"]
      : ["Weekly numbers", "weekly-numbers-3"]
    answer.say(`There is a workflow for that. It needs to know a little first.`).show({
      type: "tool_call",
      id: "workflow",
      name: "call_workflow",
      toolType: "workflow",
      isDone: true,
      success: true,
      publicArguments: { workflowVersionId, workflowName },
      publicResult: { status: "running" }
    })
  }
}

/**
 * Picks both title and workflow, so that the two agree. Whatever else `asksFor` lets through gets
 * the weekly numbers.
 */
const isCount = (question: string): boolean => /count steps/i.test(question)
