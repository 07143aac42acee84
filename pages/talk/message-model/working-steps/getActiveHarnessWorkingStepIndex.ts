import type { MessagePart } from "../MessagePart.ts"

/** Which of an answer's groups of steps still goes on, or waits for the user; null when none does. */
export function getActiveHarnessWorkingStepIndex({
  isGenerating,
  isLastMessage,
  lastHarnessWorkingStepIndex,
  messageParts,
  renderedMessageParts
}: {
  readonly isGenerating: boolean
  readonly isLastMessage: boolean
  /** Among the rendered parts; -1 when there is none. */
  readonly lastHarnessWorkingStepIndex: number
  /** Before and after texts have found their place among the steps. */
  readonly messageParts: readonly MessagePart[]
  readonly renderedMessageParts: readonly MessagePart[]
}): number | null {
  if (!isLastMessage || lastHarnessWorkingStepIndex < 0) return null
  const isActive = isGenerating
    ? renderedMessageParts.slice(lastHarnessWorkingStepIndex + 1).every(isCanvasPart)
    : messageParts.some(
        (part) =>
          part.type === "tool_call_confirmation_step" &&
          part.toolCalls.some(({ confirmationStatus }) => confirmationStatus === "pending")
      )
  return isActive ? lastHarnessWorkingStepIndex : null
}

const isCanvasPart = ({ type }: MessagePart): boolean => type === "canva" || type === "draft_canva"
