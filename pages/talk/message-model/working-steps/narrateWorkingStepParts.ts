/*
 * Sorts the texts of a turn by their role: an answer stays a text, a commentary becomes a working
 * step, and a text of any other role is left out. joinNeighbours then merges the groups that end
 * up side by side, so steps, remark and steps read as one group.
 */
import { getTurnTextRole, type TurnPartKind } from "../../steps/index.ts"
import { joinNeighbours } from "../joinNeighbours.ts"
import { createKeepSame } from "../keepSame.ts"
import type { MessagePart, TextPart, WorkingStep, WorkingStepPart } from "../MessagePart.ts"

const keepSamePart = createKeepSame()
const keepSameStep = createKeepSame()

/** What the assistant says between its steps goes among them; what it says in the end is the answer. */
export function narrateWorkingStepParts(
  parts: readonly MessagePart[],
  isGenerating: boolean
): readonly MessagePart[] {
  // The role of a text depends on its place among all parts, so the kinds are gathered before any
  // text is moved.
  const kinds = parts.map(kindOf)
  const narrated = parts.flatMap((part, position): readonly MessagePart[] => {
    if (part.type !== "text") return [part]
    const role = getTurnTextRole(kinds, position, part.text, isGenerating)
    if (role === "answer") return [part]
    return role === "commentary" && part.text.trim() ? [toCommentary(part, position)] : []
  })
  return joinNeighbours(narrated)
}

function kindOf(part: MessagePart): TurnPartKind {
  if (part.type === "text") return "text"
  if (part.type !== "working_step") return "other"
  // A group without steps is neutral too, because every() is true for an empty list.
  return part.steps.every(({ type }) => type === "compaction" || type === "reasoning")
    ? "neutral"
    : "steps"
}

function toCommentary(part: TextPart, position: number): WorkingStepPart {
  const step = keepSameStep<WorkingStep>(part, {
    id: `commentary:${position}`,
    type: "commentary",
    name: "commentary",
    content: part.text,
    isDone: true
  })
  return keepSamePart(part, { type: "working_step", steps: [step] })
}
