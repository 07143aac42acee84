/*
 * Turns a step into its title, either as plain text or as a function that a translator is passed
 * to later. A title that the step brings along wins; otherwise its kind picks the wording, partly
 * from the formatters in `titles/`. Where those have nothing for a tool or an operation,
 * `formatToolName` builds a general title around its name. Nearly all wordings take the state, so
 * that one message covers running, done and failed steps.
 */
import type { FileOperationDisplay, HarnessStep, HarnessStepOf } from "./HarnessStep.ts"
import { isUnifiedSearchStep } from "./harnessSummary.ts"
import { formatCommandToolStepTitle } from "./titles/formatCommandToolStepTitle.ts"
import { formatCronStepTitle } from "./titles/formatCronStepTitle.ts"
import { formatDesktopToolTitle } from "./titles/formatDesktopToolTitle.ts"
import { formatHarnessToolOutputSources } from "./titles/formatHarnessToolOutputSources.ts"
import { formatInspectSkillSubject } from "./titles/formatInspectSkillSubject.ts"
import { formatSubagentOperationTitle } from "./titles/formatSubagentOperationTitle.ts"
import { formatWaitTitle } from "./titles/formatWaitTitle.ts"
import { joinLines } from "./titles/joinLines.ts"
import {
  formatDefaultOskaToolCallTitle,
  formatQualifiedOskaToolTitle
} from "./titles/oskaToolTitles.ts"
import { formatSearchToolFunctionsDetailsTitle } from "./titles/searchToolFunctionsTitles.ts"
import { getOskaToolName } from "./tool-steps/agentTools.ts"
import { getToolCallDisplayName } from "./toolNames.ts"
import type { RootTranslator, TranslatedString } from "./TranslatedString.ts"

/** What a step does or has done, in one line. */
export function formatHarnessStepTitle(step: HarnessStep, locale: string): TranslatedString {
  // With `||` an empty title counts as none, too.
  return step.title || formatOwnTitle(step, locale)
}

function formatOwnTitle(step: HarnessStep, locale: string): TranslatedString {
  const { state } = step
  switch (step.kind) {
    case "command_tool":
      return formatCommandToolStepTitle(step)
    case "wait":
      return formatWaitTitle(step, locale)
    case "cron":
      return formatCronStepTitle(step, locale)
    case "subagent_task":
      return (t) => t("Chat.step.subagent", { state, name: step.agent })
    case "subagent_operation":
      // An operation without words of its own is called by its name, like a tool.
      return (
        formatSubagentOperationTitle(step) ?? formatToolName(`subagent.${step.operation}`, step)
      )
    case "process_operation":
      return formatProcessOperationTitle(step)
    case "tool_call":
      // A connector's tool skips the built-in titles, even if its name matches one; only the
      // unified search gets them with a connector. Both `false` and a missing title then lead to
      // the name.
      return (
        ((!step.connector || isUnifiedSearchStep(step)) &&
          (formatDesktopToolTitle(step) ?? formatDefaultOskaToolCallTitle(step))) ||
        formatToolName(step.toolName, step)
      )
    case "search_tool_functions":
      if (step.mode === "details") return formatSearchToolFunctionsDetailsTitle(step)
      return (t) => t("Chat.step.search_tool_functions", { state })
    case "inspect_skill":
      return (t) => t("Chat.step.inspect_skill", { state, name: formatInspectSkillSubject(step) })
    case "inspect_tool_output":
    case "process_tool_output": {
      // Undefined when there is no source to name, which picks the message without one.
      const sources = formatHarnessToolOutputSources({ locale, sources: step.sources })
      return (t) =>
        sources === undefined
          ? t("Chat.step.tool_output", { state })
          : t("Chat.step.tool_output_of", { state, sources })
    }
    case "read_file":
    case "canvas_file_read":
    case "knowledge_file_read":
      // The file names are a message themselves, so they can be put together only once `t` is
      // there.
      return (t) => t("Chat.step.read_file", { state, name: nameFiles(step.operations, t) })
    case "write_file":
    case "canvas_file_change":
    case "knowledge_file_change":
    case "skill_file_change":
      return (t) => t("Chat.step.write_file", { state, name: nameFiles(step.operations, t) })
    case "hook":
      return (t) => t("Chat.step.hook", { state, name: step.name })
    case "sub_workflow":
      // A workflow's name stands alone, whatever the state.
      return step.name
    case "commentary":
      return (t) => t("Chat.step.commentary")
    default:
      // The kind is part of the key: a kind without a case above needs a message of its own under
      // `Chat.step`.
      return (t) => t(`Chat.step.${step.kind}`, { state })
  }
}

function formatProcessOperationTitle(step: HarnessStepOf<"process_operation">): TranslatedString {
  const { command, operation, state } = step
  const name = `process.${operation}`
  // Only a start shows its command. Other operations are looked up as `process.` plus the
  // operation, then called by that name.
  if (operation !== "start") {
    return formatQualifiedOskaToolTitle(name, state) ?? formatToolName(name, step)
  }
  return (t) =>
    command
      ? t("Code.session.thread.tool_call.process_start", { command: joinLines(command), state })
      : t("Code.session.thread.tool_call.process_start_unnamed", { state })
}

/**
 * The last resort: `oska.set_pull_request_auto_merge` without a pull request becomes "Set pull
 * request auto merge".
 */
function formatToolName(toolName: string, step: HarnessStep): TranslatedString {
  // Only tool calls carry a connector; for the other kinds the name is formatted without one.
  const connectorName = step.kind === "tool_call" ? step.connector?.name : undefined
  const name = getToolCallDisplayName(getOskaToolName(toolName), connectorName)
  return (t) => t("Chat.step.tool_call", { state: step.state, name })
}

function nameFiles(operations: readonly FileOperationDisplay[], t: RootTranslator): string {
  // A file that was touched twice counts once, and the first one touched comes first: a, b, a
  // gives `first` a and `others` 1.
  const names = [...new Set(operations.map(({ fileName }) => fileName))]
  // Without operations `first` is empty, and `Math.max` keeps `others` at 0 instead of -1.
  return t("Chat.step.files", { first: names[0] ?? "", others: Math.max(0, names.length - 1) })
}
