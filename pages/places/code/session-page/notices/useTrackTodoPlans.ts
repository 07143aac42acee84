/*
 * Sends one telemetry event with the counts of a plan when an answer that was seen generating has
 * ended. A ref carries the key of the running answer from one run of the effect to the next.
 */
import { useEffect, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ThreadItem } from "../../../../coding/session/index.ts"
import { useCodeTelemetry } from "../../../../service/code-procedures/index.ts"
import { buildTodoPlanDoneProperties } from "./shownTodoLists.ts"

interface TodoPlans {
  readonly projectId: string
  readonly sessionId: string
  readonly hostKind: string
  readonly items: readonly ThreadItem[]
}

/** Tells how far the agent has come with a plan, when the turn ends that this page has seen at work. */
export function useTrackTodoPlans({ projectId, sessionId, hostKind, items }: TodoPlans): void {
  const { trackCodeEvent } = useCodeTelemetry({ projectId, sessionId })
  const runningKey = useRef<string | null>(null)
  useEffect(() => {
    const answer = items.findLast(({ type }) => type === "assistant-message")
    if (answer?.type !== "assistant-message") return
    const { key: messageKey, isGenerating, turnError, todoLists } = answer
    // Read before the next line overwrites the ref.
    const wasRunning = runningKey.current === messageKey
    runningKey.current = isGenerating ? messageKey : null
    const todoList = todoLists.at(-1)
    // An answer "a" that generates puts "a" in the ref and stops here. Once it has ended, the key
    // matches and the event is sent; the ref is null by then, so later runs send nothing.
    if (!wasRunning || isGenerating || !todoList) return
    const status = turnError ? "failed" : "completed"
    trackCodeEvent(
      TrackingEventName.OSKA_TODO_PLAN_DONE,
      buildTodoPlanDoneProperties({ messageKey, todoList, status, hostKind })
    )
  }, [items, hostKind, trackCodeEvent])
}
