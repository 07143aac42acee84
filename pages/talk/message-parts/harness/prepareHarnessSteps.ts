import type { PluginDirectory } from "../../../parts/plugins/index.ts"
import type { HarnessStep } from "../../steps/index.ts"
import { nameConnectors, type ConnectorDirectory } from "./nameConnectors.ts"
import { namePlugins } from "./namePlugins.ts"

type Steps = readonly HarnessStep[]

interface PrepareOptions {
  readonly connectors?:
    | { readonly directory: ConnectorDirectory; readonly locale: string }
    | undefined
  readonly plugins?: PluginDirectory | undefined
  /** The turn still goes on. */
  readonly isActive?: boolean | undefined
  /** The callback that the turn waits for. */
  readonly pendingCallbackName?: string | undefined
}

/** What an assistant did, as people want to read it: with names, and without what came to nothing. */
export function prepareHarnessSteps(
  steps: Steps,
  { connectors, plugins, isActive = true, pendingCallbackName }: PrepareOptions = {}
): Steps {
  const connected = connectors ? nameConnectors({ ...connectors, steps }) : steps
  const named = plugins ? namePlugins({ directory: plugins, steps: connected }) : connected
  const recovered = hideRecoveredFailedKnowledgeActions(removeEmptyInitialReasoningStep(named), {
    isActive
  })
  const settled = settleRunningReasoningStepsBeforeFollowingStep(
    settleRunningStepsWhenInactive(recovered, { isActive, pendingCallbackName })
  )
  return keepLastStepRunning(mergeConsecutiveReasoningSteps(skipGenericActionSteps(settled)), {
    isActive: isActive && !pendingCallbackName
  })
}

function removeEmptyInitialReasoningStep(steps: Steps): Steps {
  const [first, ...others] = steps
  return first?.kind === "reasoning" && !first.content.trim() ? others : steps
}

/** A failed attempt at what the assistant knows is forgotten once another one has succeeded. */
export function hideRecoveredFailedKnowledgeActions(
  steps: Steps,
  { isActive }: { readonly isActive: boolean }
): Steps {
  const shown: HarnessStep[] = []
  for (const step of steps) {
    const key = getKnowledgeRetryKey(step)
    const last = shown.at(-1)
    const isRetry =
      key !== undefined && last?.state === "failed" && getKnowledgeRetryKey(last) === key
    if (isRetry && step.state === "running" && !isActive) continue
    if (isRetry && step.state === "done") shown.pop()
    shown.push(step)
  }
  return shown
}

/** Two attempts at the same have the same one. */
function getKnowledgeRetryKey(step: HarnessStep): string | undefined {
  if (step.kind !== "knowledge_file_change" && step.kind !== "knowledge_file_read") return undefined
  return [step.kind, ...step.operations.map(({ uri }) => uri)].join("\n")
}

/** Nothing runs on in a turn that is over, or that waits for the user. */
export function settleRunningStepsWhenInactive(
  steps: Steps,
  { isActive, pendingCallbackName }: Pick<PrepareOptions, "isActive" | "pendingCallbackName">
): Steps {
  if (isActive && !pendingCallbackName) return steps
  // A tool may itself be what asks. A desktop approval, however, comes before the tool begins.
  const toolsGoOn = pendingCallbackName && pendingCallbackName !== "await_desktop_approval"
  return steps.map((step) =>
    step.state === "running" && (!toolsGoOn || step.kind === "reasoning")
      ? { ...step, state: "done" }
      : step
  )
}

function settleRunningReasoningStepsBeforeFollowingStep(steps: Steps): Steps {
  return steps.map((step, index) =>
    step.kind === "reasoning" && step.state === "running" && index < steps.length - 1
      ? { ...step, state: "done" }
      : step
  )
}

/** They say nothing but that something happens: while it does, the thought before them goes on. */
export function skipGenericActionSteps(steps: Steps): Steps {
  const shown: HarnessStep[] = []
  for (const step of steps) {
    const last = shown.at(-1)
    const isGeneric = step.kind === "generic_action"
    if (isGeneric && step.state === "done") continue
    if (isGeneric && step.state === "running" && last?.kind === "reasoning" && isDone(last)) {
      shown[shown.length - 1] = { ...last, state: "running" }
    } else {
      shown.push(step)
    }
  }
  return shown
}

export function mergeConsecutiveReasoningSteps(steps: Steps): Steps {
  const merged: HarnessStep[] = []
  for (const step of steps) {
    const last = merged.at(-1)
    if (last?.kind === "reasoning" && step.kind === "reasoning") {
      merged[merged.length - 1] = {
        ...last,
        content: `${last.content}\n\n${step.content}`,
        endTime: step.endTime ?? last.endTime,
        state: step.state
      }
    } else {
      merged.push(step)
    }
  }
  return merged
}

/** Between two steps an assistant thinks, also when it doesn't say so. */
export function keepLastStepRunning(
  steps: Steps,
  { isActive }: { readonly isActive: boolean }
): Steps {
  const last = steps.at(-1)
  if (!isActive || last?.kind !== "reasoning" || !isDone(last)) return steps
  const { endTime: _ended, ...running } = last
  return [...steps.slice(0, -1), { ...running, state: "running" }]
}

const isDone = ({ state }: HarnessStep): boolean => state === "done"
