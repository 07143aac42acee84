import type { WorkingStep } from "../../message-model/index.ts"
import { formatTime } from "../harness/headerPresentation.ts"

interface ThinkingTime {
  readonly timeMs: number
  /** In whole seconds, at least one. */
  readonly formatted: string
}

/** From the first start to the last end; null while one of them is unknown. */
export function computeThinkingTime(
  steps: readonly Pick<WorkingStep, "startTime" | "endTime">[]
): ThinkingTime | null {
  const start = Math.min(...steps.map(({ startTime = Infinity }) => startTime))
  const end = Math.max(...steps.map(({ endTime = -Infinity }) => endTime))
  if (!(end > start)) return null
  const timeMs = end - start
  return { timeMs, formatted: formatTime(Math.max(1000, Math.round(timeMs / 1000) * 1000)) }
}
