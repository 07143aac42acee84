import type { AssistantMessageItem, ThreadItem } from "../../../../coding/session/index.ts"

/** What has become of a failed turn that was tried again. */
export interface RerunTurn {
  readonly turnError: AssistantMessageItem["turnError"]
  readonly isGenerating: boolean
  readonly isLaterTurnStarted: boolean
}

/** Undefined until it begins. */
export function findRerunTurn(
  items: readonly ThreadItem[],
  failedTurn: number
): RerunTurn | undefined {
  const later = items.filter(
    (item): item is AssistantMessageItem =>
      item.type === "assistant-message" && item.turn > failedTurn
  )
  const rerun = later.reduce((first, { turn }) => Math.min(first, turn), Infinity)
  const answer = later.findLast(({ turn }) => turn === rerun)
  return (
    answer && {
      turnError: answer.turnError,
      isGenerating: answer.isGenerating,
      isLaterTurnStarted: items.some(({ turn }) => turn > rerun)
    }
  )
}
