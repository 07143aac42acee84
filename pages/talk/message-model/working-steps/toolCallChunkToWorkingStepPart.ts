/*
 * Wraps one tool call into a group with a single step and keeps the call itself on that step,
 * where its state and kind are read from later.
 */
import type { ChunkOf } from "#shared/records/chat/index.ts"
import type { WorkingStepPart } from "../MessagePart.ts"

export function toolCallChunkToWorkingStepPart(
  toolCall: ChunkOf<"tool_call">,
  locale: string
): WorkingStepPart {
  const { id, name, isDone, isInterrupted, success, startTime, endTime, icon, turn } = toolCall
  // A locale without a description gives undefined, and arguments that are not a string leave the
  // content field out.
  const { customLocale, publicArguments } = toolCall
  return {
    type: "working_step",
    steps: [
      {
        id,
        type: "toolCall",
        name,
        isDone,
        isInterrupted,
        success,
        startTime,
        endTime,
        icon,
        turn,
        toolCall,
        workingDescription: customLocale?.working_description?.[locale],
        doneDescription: customLocale?.done_description?.[locale],
        ...(typeof publicArguments === "string" && { content: publicArguments })
      }
    ]
  }
}
