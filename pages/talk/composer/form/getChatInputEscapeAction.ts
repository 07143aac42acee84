import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { getPlainText } from "./contentLength.ts"

/** Two presses of Escape this close together stop the answer. */
export const DOUBLE_ESCAPE_STOP_GENERATION_WINDOW_MS = 1000

export type ChatInputEscapeAction = "stop_generation" | "ignore" | "reset"

export function getChatInputEscapeAction({
  files,
  message,
  workflow,
  stopGeneration
}: Pick<ChatInputRecord, "files" | "message" | "workflow"> & {
  readonly stopGeneration: {
    readonly isGenerating: boolean
    readonly canStop: boolean
    /** Null unless Escape was pressed before. */
    readonly msSinceLastEscape: number | null
  }
}): ChatInputEscapeAction {
  const { isGenerating, canStop, msSinceLastEscape } = stopGeneration
  const isSecond =
    msSinceLastEscape !== null &&
    msSinceLastEscape >= 0 &&
    msSinceLastEscape <= DOUBLE_ESCAPE_STOP_GENERATION_WINDOW_MS
  if (isGenerating && canStop && isSecond) return "stop_generation"
  // Chips alone do not keep the controls from going back.
  const isInUse = getPlainText(message) !== "" || files.length > 0 || workflow !== null
  return isInUse ? "ignore" : "reset"
}
