/*
 * Turns calls of the agent's own tools into titles, each a function that waits for the translator.
 * The default formatter tries the special cases in order, from worktree progress to messages for a
 * session, and leaves the rest to a plain table of keys. What agents passed is decoded by a schema
 * first, since it may have any shape. Most cases fall back to a plainer title when decoding fails,
 * but a pull request switch then has no title. Undefined tells the caller that there is no title
 * here.
 */
import { z } from "zod"
import { DOCLIB_SPECIAL_URI, KNOWLEDGE_BASE_SPECIAL_URI } from "#shared/records/chat/index.ts"
import type { HarnessStepOf, HarnessStepState } from "../HarnessStep.ts"
import { getOskaToolName } from "../tool-steps/agentTools.ts"
import { decodeEffectPayload } from "../tool-steps/decodeEffectPayload.ts"
import { getSentSessionMessage } from "../tool-steps/toolResults.ts"
import type { TranslatedString } from "../TranslatedString.ts"
import { joinLines } from "./joinLines.ts"

type ToolCallStep = HarnessStepOf<"tool_call">
type MaybeTitle = TranslatedString | undefined

/** The title of a call of the agent's own tools. Other tools have none here. */
export function formatDefaultOskaToolCallTitle(step: ToolCallStep): MaybeTitle {
  // Progress goes first because it hangs on the state and the progress data, not on the tool's
  // name. Once the call no longer runs, this gives undefined and the name decides.
  const progress = formatWorktreeProgressTitle(step)
  if (progress) return progress
  const { state } = step
  const toolName = getOskaToolName(step.toolName)
  if (toolName === "start_session") return formatStartSessionTitle(step)
  const goal = formatGoalToolTitle(step)
  if (goal) return goal
  // A switch ends here even when its title is undefined; it does not go on to the plain table.
  if (isKeyOf(PULL_REQUEST_SWITCH_TITLE_KEYS, toolName)) {
    return formatPullRequestSwitchTitle(step, toolName)
  }
  if (isKeyOf(RESOURCE_TOOL_TITLE_KEYS, toolName)) return formatResourceToolTitle(step, toolName)
  // The title comes from the call's result, so a call without a readable result, or to a session
  // without a title, gets the plain "send_to_session" text below.
  const title = getSentSessionMessage(step)?.title
  if (title) {
    return (t) =>
      t("Code.session.thread.tool_call.send_to_session_with_title", {
        state,
        title: joinLines(title)
      })
  }
  return formatQualifiedOskaToolTitle(toolName, state)
}

/**
 * Tool names without "oska.", and the last part of their translation keys. Dots become
 * underscores: "agents.list" is "agents_list".
 */
const titleKeys = {
  worktree_add: "worktree_add",
  send_to_session: "send_to_session",
  list_files: "list_files",
  list_sessions: "list_sessions",
  read_session: "read_session",
  unified_search: "unified_search",
  "agents.list": "agents_list",
  "agents.list_configs": "agents_list_configs",
  "subagent.spawn": "subagent_spawn",
  "subagent.send": "subagent_send",
  "subagent.read": "subagent_read",
  "subagent.stop": "subagent_stop",
  "process.list": "process_list",
  "process.read": "process_read",
  "process.write": "process_write",
  "process.stop": "process_stop"
} as const

/**
 * The const assertion keeps the exact keys in the type, rather than any string.
 */
export const toOskaToolTitleKey = (toolName: string) =>
  isKeyOf(titleKeys, toolName)
    ? (`Code.session.thread.tool_call.${titleKeys[toolName]}` as const)
    : undefined

export function formatQualifiedOskaToolTitle(
  toolName: string,
  state: HarnessStepState
): MaybeTitle {
  const key = toOskaToolTitleKey(toolName)
  return key && ((t) => t(key, { state }))
}

export function formatWorktreeProgressTitle({ state, worktreeProgress }: ToolCallStep): MaybeTitle {
  if (!worktreeProgress || state !== "running") return undefined
  const { phase, completedFiles: completed, totalFiles: total } = worktreeProgress
  // Counts are compared with undefined because 0 is a proper count: 0 of 40 files is a fraction of
  // 0, and 10 of 40 is 0.25. Any other phase, or a missing count, shows the phase alone.
  if (phase !== "checking_out" || completed === undefined || total === undefined) {
    return (t) => t("Code.session.thread.tool_call.worktree_add_progress", { phase })
  }
  // An empty folder is complete from the start.
  const fraction = total > 0 ? completed / total : 1
  return (t) =>
    t("Code.session.thread.tool_call.worktree_add_checkout_progress", {
      completed,
      fraction,
      total
    })
}

/**
 * An empty title does not decode, so it is treated like a missing one.
 */
const sessionArguments = z.object({ title: z.string().min(1) })

export function formatStartSessionTitle(step: ToolCallStep): TranslatedString {
  const { state } = step
  const title = decodeEffectPayload(sessionArguments, step.arguments)?.title
  return (t) =>
    title === undefined
      ? t("Code.session.thread.tool_call.start_session", { state })
      : t("Code.session.thread.tool_call.start_session_with_title", {
          state,
          title: joinLines(title)
        })
}

const UPDATE_GOAL_TITLE_KEYS = {
  active: "update_goal_active",
  blocked: "update_goal_blocked",
  completed: "update_goal_completed",
  paused: "update_goal_paused"
} as const

const goalArguments = z.object({ objective: z.string().min(1) })
const goalStatusArguments = z.object({ status: z.string() })

/**
 * Compares whole names, "oska." included, unlike the tables here, which expect it to be gone. It
 * therefore takes the step and not the shortened name.
 */
export function formatGoalToolTitle(step: ToolCallStep): MaybeTitle {
  const { state } = step
  switch (step.toolName) {
    case "oska.get_goal":
      return (t) => t("Code.session.thread.tool_call.get_goal", { state })
    case "oska.create_goal": {
      const objective = decodeEffectPayload(goalArguments, step.arguments)?.objective
      return (t) =>
        objective === undefined
          ? t("Code.session.thread.tool_call.create_goal", { state })
          : t("Code.session.thread.tool_call.create_goal_with_objective", {
              objective: joinLines(objective),
              state
            })
    }
    case "oska.update_goal": {
      const status = decodeEffectPayload(goalStatusArguments, step.arguments)?.status
      // A status outside the table, such as "done", gets the general text instead of a key that
      // does not exist.
      const key =
        status !== undefined && isKeyOf(UPDATE_GOAL_TITLE_KEYS, status)
          ? UPDATE_GOAL_TITLE_KEYS[status]
          : "update_goal"
      return (t) => t(`Code.session.thread.tool_call.${key}`, { state })
    }
    default:
      return undefined
  }
}

/**
 * Texts for a named pull request, and for a call that names none. Auto-merge has none of the
 * latter, so such a call gets no title.
 */
const PULL_REQUEST_SWITCH_TITLE_KEYS = {
  set_pull_request_auto_fix: {
    on: "auto_fix_on",
    off: "auto_fix_off",
    onSession: "auto_fix_on_session",
    offSession: "auto_fix_off_session"
  },
  set_pull_request_auto_merge: {
    on: "auto_merge_on",
    off: "auto_merge_off",
    onSession: undefined,
    offSession: undefined
  }
} as const

const switchArguments = z.object({
  enabled: z.boolean().optional(),
  pull_request: z.string().min(1).optional()
})

export function formatPullRequestSwitchTitle(step: ToolCallStep, toolName: string): MaybeTitle {
  const request = decodeEffectPayload(switchArguments, step.arguments)
  if (!request || !isKeyOf(PULL_REQUEST_SWITCH_TITLE_KEYS, toolName)) return undefined
  const { state } = step
  const keys = PULL_REQUEST_SWITCH_TITLE_KEYS[toolName]
  // Only an explicit false is off; a call that leaves the field out reads as on.
  const isOff = request.enabled === false
  if (request.pull_request === undefined) {
    const key = isOff ? keys.offSession : keys.onSession
    return key && ((t) => t(`Code.session.thread.tool_call.${key}`, { state }))
  }
  const pullRequest = getPullRequestDisplayName(request.pull_request)
  const key = isOff ? keys.off : keys.on
  return (t) => t(`Code.session.thread.tool_call.${key}`, { pullRequest, state })
}

/** "#12" for the address or the number of a pull request, and what else there is as it stands. */
function getPullRequestDisplayName(pullRequest: string): string {
  // The digits must end the text and follow its start, a "#" or a slash: "12", "#12" and
  // "pull/12/" all give "12", while "fix-12" does not match and stays as it is.
  const number = /(?:^#?|\/)(\d+)\/?$/.exec(pullRequest.trim())?.[1]
  return number === undefined ? joinLines(pullRequest) : `#${number}`
}

/**
 * For each tool, the beginnings of addresses that have a text of their own, and the text for all
 * other addresses.
 */
const RESOURCE_TOOL_TITLE_KEYS = {
  read_resource: {
    byPrefix: [
      [KNOWLEDGE_BASE_SPECIAL_URI.prefix, "read_knowledge"],
      [DOCLIB_SPECIAL_URI.prefix, "read_library"]
    ],
    fallback: "read_resource"
  },
  list_resources: {
    byPrefix: [
      [KNOWLEDGE_BASE_SPECIAL_URI.prefix, "list_knowledge"],
      [DOCLIB_SPECIAL_URI.prefix, "list_libraries"]
    ],
    fallback: "list_resources"
  }
} as const

const resourceArguments = z.object({ uri: z.string() })

export function formatResourceToolTitle(
  step: ToolCallStep,
  toolName: keyof typeof RESOURCE_TOOL_TITLE_KEYS
): TranslatedString {
  const { state } = step
  // Arguments that do not decode count as an empty address, so the call still gets a title.
  const uri = decodeEffectPayload(resourceArguments, step.arguments)?.uri ?? ""
  const { byPrefix, fallback } = RESOURCE_TOOL_TITLE_KEYS[toolName]
  // Prefixes are tried in the table's order and the first that fits wins.
  const key = byPrefix.find(([prefix]) => uri.startsWith(prefix))?.[1] ?? fallback
  return (t) => t(`Code.session.thread.tool_call.${key}`, { state })
}

/** Names come from agents: "constructor" is in no table. */
const isKeyOf = <Table extends object>(table: Table, key: PropertyKey): key is keyof Table =>
  Object.hasOwn(table, key)
