import type { MessagePart, WorkingStepPart } from "../MessagePart.ts"

const workAhead: WorkingStepPart = { type: "working_step", steps: [] }

/** Shows that the assistant is at work before there is anything to show of it. */
export function appendOptimisticWorkingStepsPart(
  parts: readonly MessagePart[],
  { isActive }: { readonly isActive: boolean }
): readonly MessagePart[] {
  if (!isActive) return parts
  const last = parts.at(-1)
  const goesOnAfterCallback =
    last?.type === "task_callback" &&
    parts.every((part) => part.type !== "task_callback" || part.result.status !== "pending")
  return !last || goesOnAfterCallback ? [...parts, workAhead] : parts
}
