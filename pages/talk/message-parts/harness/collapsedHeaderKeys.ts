/*
 * Boils a summary down to a string, by which the header of the steps decides whether to replace
 * what it shows. The summary's own fields come first, the center adds its text or the fingerprint
 * of its step, and the fingerprint adds what can change in a step while its id and state stay the
 * same. Whatever the line shows has to be part of the key, or the line goes stale.
 */
import type { HarnessCenter, HarnessStep, HarnessSummary } from "../../steps/index.ts"

/** Changes exactly when the line that stands for many steps has something else to show. */
export function getCollapsedHeaderDisplayKey(summary: HarnessSummary): string {
  const { state, activeStepCount, loaderVariant, focusStepId, center } = summary
  const { durationMs, integrations, pendingCallbackName, waitingAgent } = summary
  // Missing values hold their place as "none", so that one field cannot pass for another.
  return [
    state,
    activeStepCount,
    loaderVariant ?? "none",
    focusStepId ?? "none",
    getCollapsedHeaderCenterKey(center),
    durationMs ?? "none",
    integrations.map(({ key }) => key).join("|"),
    pendingCallbackName ?? waitingAgent ?? "none"
  ].join(":")
}

export function getCollapsedHeaderCenterKey(center: HarnessCenter | null): string {
  if (!center) return "none"
  if (center.kind === "commentary") return `commentary:${center.text}`
  if (center.kind === "reasoning_excerpt") return `reasoning:${center.text}`
  return `step:${getStepCenterFingerprint(center.step)}`
}

/** Follows a step that has its result still to come. */
export function getStepCenterFingerprint(step: HarnessStep): string {
  return [step.kind, step.id, step.state, ...getChangingFields(step)].join(":")
}

function getChangingFields(step: HarnessStep): readonly (string | number)[] {
  switch (step.kind) {
    case "command_tool": {
      // For the command "ls" with the output "ab" the lengths are 2, 0, 0 and 2.
      const { command, displayCommand = "", error = "", output = "" } = step
      // Outputs can be long, and they only grow.
      return [command, displayCommand, error, output].map(({ length }) => length)
    }
    case "read_file":
    case "write_file":
      return [
        step.operations
          .map(({ operationType, uri, fileName, defaultOpen = false }) =>
            [operationType, uri, fileName, defaultOpen].join(":")
          )
          .join("|")
      ]
    case "inspect_tool_output":
    case "process_tool_output":
      return [step.sources.length]
    case "tool_call": {
      if (!step.worktreeProgress) return []
      const { phase, completedFiles = "", totalFiles = "" } = step.worktreeProgress
      return [phase, completedFiles, totalFiles]
    }
    case "process_operation":
      return [step.operation, step.command ?? ""]
    // Other kinds are told apart by kind, id and state alone.
    default:
      return []
  }
}
