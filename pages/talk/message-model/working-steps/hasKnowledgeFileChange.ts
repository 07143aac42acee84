/*
 * Rebuilds the working steps from the chunks and asks the step adapter for the kind of each, so a
 * change counts here exactly when the adapted step is a knowledge change and is done.
 */
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { processAssistantMessageChunks } from "../processAssistantMessageChunks.ts"
import { adaptWorkingStepsToHarnessSteps } from "./adaptWorkingStepsToHarnessSteps.ts"

/** Whether an answer has changed what the assistant knows. */
export function hasKnowledgeFileChange(contentChunks: readonly ContentChunk[]): boolean {
  return processAssistantMessageChunks({ contentChunks })
    .flatMap((part) => (part.type === "working_step" ? part.steps : []))
    .some((step) => {
      const [harnessStep] = adaptWorkingStepsToHarnessSteps([step])
      return harnessStep?.kind === "knowledge_file_change" && harnessStep.state === "done"
    })
}
