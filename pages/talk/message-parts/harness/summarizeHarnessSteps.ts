/*
 * Condenses a list of steps into one summary: a state, a loader, the step in focus and a duration.
 * Whether the assistant is at work is settled first, from the turn being active, no pending
 * callback and no waiting subagent. The loader, the center and the duration then depend on that
 * answer, so a duration never stands beside a loader.
 */
import {
  getCenterForStep,
  getHarnessStepsDurationMs,
  getHarnessSummaryIntegrations,
  getLoaderVariant,
  type HarnessStep,
  type HarnessStepState,
  type HarnessSummary,
  type HarnessSummaryState
} from "../../steps/index.ts"

/** What one line says of steps that have been prepared. */
export function summarizeHarnessSteps(
  steps: readonly HarnessStep[],
  {
    isActive,
    pendingCallbackName
  }: { readonly isActive: boolean; readonly pendingCallbackName?: string | undefined }
): HarnessSummary {
  const running = steps.filter(({ state }) => state === "running")
  // Of several running steps the latest one is in focus.
  const focus = running.at(-1)
  // Not looked for while a callback is pending, as the callback then decides the state.
  const waitingAgent = isActive && !pendingCallbackName ? findWaitingAgent(steps) : undefined
  const isAtWork = isActive && !pendingCallbackName && waitingAgent === undefined
  return {
    state:
      waitingAgent === undefined
        ? getSummaryState(steps, { isAtWork, pendingCallbackName, focus })
        : "waiting_for_user",
    activeStepCount: running.length,
    loaderVariant: isAtWork ? (focus ? getLoaderVariant(focus) : "thinking") : undefined,
    focusStepId: focus?.id,
    center: isAtWork && focus ? getCenterForStep(focus) : null,
    durationMs: (!isAtWork && getHarnessStepsDurationMs(steps)) || undefined,
    integrations: getHarnessSummaryIntegrations(steps),
    pendingCallbackName,
    waitingAgent
  }
}

function findWaitingAgent(steps: readonly HarnessStep[]): string | undefined {
  const start = steps.find(
    (step) => step.kind === "subagent_operation" && step.workOutcome === "waiting"
  )
  // A waiting agent without a name yields "" and not undefined. Callers must therefore compare
  // with undefined, since a truthiness check would miss it.
  return start?.kind === "subagent_operation" ? (start.agentName ?? "") : undefined
}

function getSummaryState(
  steps: readonly HarnessStep[],
  {
    isAtWork,
    pendingCallbackName,
    focus
  }: {
    readonly isAtWork: boolean
    readonly pendingCallbackName: string | undefined
    readonly focus: HarnessStep | undefined
  }
): HarnessSummaryState {
  // The order matters: a pending callback outranks work, and this one has a state of its own. A
  // step in focus counts as work unless it is reasoning; with no running step the state is
  // "thinking".
  if (pendingCallbackName === "ask_enable_connector") return "waiting_for_connection"
  if (pendingCallbackName) return "waiting_for_user"
  if (isAtWork) return focus && focus.kind !== "reasoning" ? "working" : "thinking"
  // Reasoning and commentary are passed over, so a failed command followed by a closing comment
  // still gives "failed". With no other steps the result is "done".
  const last = steps.findLast(({ kind }) => kind !== "reasoning" && kind !== "commentary")
  // Earlier troubles have been overcome, else nothing would have come after them.
  return last?.state === "failed" || last?.state === "interrupted" ? last.state : "done"
}

const stepStates: Readonly<Record<HarnessSummaryState, HarnessStepState>> = {
  thinking: "running",
  working: "running",
  waiting_for_connection: "pending",
  waiting_for_user: "pending",
  done: "done",
  failed: "failed",
  interrupted: "interrupted"
}

export const toHarnessStepState = (state: HarnessSummaryState): HarnessStepState =>
  stepStates[state]
