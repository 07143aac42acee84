/*
 * Turns one step of an agent into the line of text shown for it. A title that comes with the step
 * wins. Otherwise the result is a function that gets its words once a translator is handed in,
 * picking them by the step's kind and passing the state along where the wording depends on it.
 */
import type { FileOperationDisplay, HarnessStep } from "./HarnessStep.ts"
import { getToolCallDisplayName } from "./toolNames.ts"
import type { RootTranslator, TranslatedString } from "./TranslatedString.ts"

/** What a step does or has done, in one line. */
export function formatHarnessStepTitle(step: HarnessStep): TranslatedString {
  // An empty title counts as none, so it also leads to the translated line.
  return step.title || ((t) => translateTitle(step, t))
}

function translateTitle(step: HarnessStep, t: RootTranslator): string {
  const { state } = step
  switch (step.kind) {
    case "command_tool":
      // An empty string falls through to the next choice here, which ?? would not allow.
      return (
        step.description ||
        step.displayCommand ||
        step.command ||
        t("Chat.step.command_tool", { state })
      )
    case "read_file":
    case "canvas_file_read":
    case "knowledge_file_read":
      return t("Chat.step.read_file", { state, name: nameFiles(step.operations, t) })
    case "write_file":
    case "canvas_file_change":
    case "knowledge_file_change":
    case "skill_file_change":
      return t("Chat.step.write_file", { state, name: nameFiles(step.operations, t) })
    case "subagent_task":
      return t("Chat.step.subagent", { state, name: step.agent })
    case "subagent_operation":
      return t("Chat.step.subagent", {
        state,
        name: step.agentName ?? t("Chat.step.subagent_unnamed")
      })
    case "tool_call":
      return t("Chat.step.tool_call", {
        state,
        name: getToolCallDisplayName(step.toolName, step.connector?.name)
      })
    case "hook":
      return t("Chat.step.hook", { state, name: step.name })
    case "inspect_skill":
      return t("Chat.step.inspect_skill", { state, name: step.skillDisplayName })
    case "inspect_tool_output":
    case "process_tool_output":
      return t("Chat.step.tool_output", { state })
    case "sub_workflow":
      return step.name
    case "commentary":
      return t("Chat.step.commentary")
    default:
      // The key is built from the kind, so a new kind without a case above needs a message of that
      // name.
      return t(`Chat.step.${step.kind}`, { state })
  }
}

/**
 * Names a file once however many operations touch it: a.ts, a.ts, b.ts gives first "a.ts" and
 * others 1. Without operations the name is empty, and Math.max keeps others at 0 instead of -1.
 */
function nameFiles(operations: readonly FileOperationDisplay[], t: RootTranslator): string {
  const names = [...new Set(operations.map(({ fileName }) => fileName))]
  return t("Chat.step.files", { first: names[0] ?? "", others: Math.max(0, names.length - 1) })
}
