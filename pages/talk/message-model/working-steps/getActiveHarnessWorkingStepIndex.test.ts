/*
 * Checks which group of steps counts as active, with one table row for each situation. The rows
 * leave out what is usual: nothing is being generated and the message is the last one.
 */
import { expect, it } from "vitest"
import type { MessagePart } from "../MessagePart.ts"
import { getActiveHarnessWorkingStepIndex } from "./getActiveHarnessWorkingStepIndex.ts"

const steps: MessagePart = { type: "working_step", steps: [] }
const text: MessagePart = { type: "text", id: "", text: "" }
const canvas: MessagePart = { type: "canva", canvaId: "", canvaVersion: 1 }
const asksForLeave: MessagePart = {
  type: "tool_call_confirmation_step",
  toolCalls: [{ type: "tool_call", id: "", name: "", isDone: false, confirmationStatus: "pending" }]
}

// For "it works" the last group is at 2 and nothing follows it, so 2 is active. A canvas behind
// the group does not end it, a text does.
it.each([
  { when: "it works", parts: [steps, text, steps], isGenerating: true, active: 2 },
  { when: "it writes a document", parts: [steps, canvas], isGenerating: true, active: 0 },
  { when: "it speaks", parts: [steps, text], isGenerating: true, active: null },
  { when: "it has done nothing", parts: [text], isGenerating: true, active: null },
  { when: "it is done", parts: [steps], active: null },
  { when: "it waits for leave", parts: [steps, asksForLeave], active: 0 },
  {
    when: "an older one waits for leave",
    parts: [steps, asksForLeave],
    isLastMessage: false,
    active: null
  }
])("$when: $active", ({ parts, isGenerating = false, isLastMessage = true, active }) => {
  // lastIndexOf compares by identity, so the rows have to use the one shared steps object; without
  // it the index is -1 and the result null.
  const index = getActiveHarnessWorkingStepIndex({
    isGenerating,
    isLastMessage,
    lastHarnessWorkingStepIndex: parts.lastIndexOf(steps),
    messageParts: parts,
    renderedMessageParts: parts
  })
  expect(index).toBe(active)
})
