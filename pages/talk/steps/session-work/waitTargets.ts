/*
 * Works out what a waiting session waits for and how to show it. Processes and agents that still
 * go on become targets with a short label, and these are grouped so that a row names a few and
 * counts the rest. Waits that follow each other are merged into one step, with the timing combined
 * by `mergeActivityTiming`.
 */
import { mergeActivityTiming } from "../activities/activitySteps.ts"
import { getCommandDisplayCommand } from "../getCommandDisplayCommand.ts"
import type { HarnessStepOf, WaitTarget, WorkOutcome } from "../HarnessStep.ts"

/** A command that goes on while the session does other things. */
export interface BackgroundProcess {
  readonly processId: string
  readonly command: string
  readonly status: string
  readonly exitCode: number | null
}

/** An agent that works for the agent of the session. */
export interface SessionSubagent {
  readonly subagentId: string
  readonly name: string
  readonly state: string
}

/**
 * The status is a plain string, so whatever is not recognized ends as "unknown". That includes
 * "completed" without an exit code, where success cannot be told from failure.
 */
export function getBackgroundProcessOutcome({
  status,
  exitCode
}: Pick<BackgroundProcess, "status" | "exitCode">): WorkOutcome {
  if (exitCode !== null) {
    if (status !== "completed") return "unknown"
    return exitCode === 0 ? "succeeded" : "failed"
  }
  return status === "running" || status === "failed" || status === "stopped" ? status : "unknown"
}

/**
 * Processes come first, then agents, each in the order given. An agent that itself waits still
 * counts as going on. An id missing from `iconIndices` leaves `iconIndex` undefined.
 */
export function getWaitTargets(
  processes: readonly BackgroundProcess[],
  subagents: readonly SessionSubagent[],
  iconIndices: ReadonlyMap<string, number>
): readonly WaitTarget[] {
  return [
    ...processes
      .filter((process) => getBackgroundProcessOutcome(process) === "running")
      .map(({ processId, command }) => ({
        kind: "background_process" as const,
        processId,
        label: getShortCommandLabel(command)
      })),
    ...subagents
      .filter(({ state }) => state === "running" || state === "waiting")
      .map(({ subagentId, name }) => ({
        kind: "subagent" as const,
        subagentId,
        label: name,
        iconIndex: iconIndices.get(subagentId)
      }))
  ]
}

/** In characters. */
const LONGEST_LABEL = 32

function getShortCommandLabel(command: string): string {
  // Trimmed before the split, as a command that starts with a line break would otherwise get an
  // empty label.
  const [line = ""] = (getCommandDisplayCommand(command) ?? command).trim().split("\n", 1)
  // `Array.from` goes by code points, so the cut never splits a surrogate pair. Of 40 characters
  // 31 stay, and the ellipsis makes 32.
  const characters = Array.from(line)
  return characters.length > LONGEST_LABEL
    ? `${characters.slice(0, LONGEST_LABEL - 1).join("")}…`
    : line
}

export type WaitTargetGroup =
  | { readonly kind: "target"; readonly target: WaitTarget }
  | { readonly kind: "process_count" | "agent_count"; readonly targets: readonly WaitTarget[] }

/** More are only counted. */
const MAX_NAMED_WAIT_TARGETS = 3

/**
 * Up to three targets are each named. Beyond that each kind is counted, but a kind with a single
 * target keeps its name: two processes and two agents give two counts, one process and three
 * agents give a name and a count.
 */
export function getWaitTargetGroups(targets: readonly WaitTarget[]): readonly WaitTargetGroup[] {
  if (targets.length <= MAX_NAMED_WAIT_TARGETS) return targets.map(toGroupOfOne)
  // `Object.groupBy` makes no key for a kind that does not occur, hence the empty defaults.
  const { background_process: processes = [], subagent: agents = [] } = Object.groupBy(
    targets,
    ({ kind }) => kind
  )
  return [
    ...(processes.length > 1
      ? [{ kind: "process_count" as const, targets: processes }]
      : processes.map(toGroupOfOne)),
    ...(agents.length > 1
      ? [{ kind: "agent_count" as const, targets: agents }]
      : agents.map(toGroupOfOne))
  ]
}

const toGroupOfOne = (target: WaitTarget): WaitTargetGroup => ({ kind: "target", target })

/** Two waits with nothing between them are one. It goes on as long as the second one does. */
export function mergeWaitSteps(
  first: HarnessStepOf<"wait">,
  second: HarnessStepOf<"wait">
): HarnessStepOf<"wait"> {
  const { startTime, endTime } = mergeActivityTiming(first, second)
  // Both times are taken out of the rest, so that none of the second wait slips through beside the
  // merged ones, not even as a key set to `undefined`.
  const { startTime: _start, endTime: _end, ...rest } = second
  const warnings = [...(first.warnings ?? []), ...(second.warnings ?? [])]
  // State, limit and all else not named here come from the second wait; the id stays that of the
  // first. An end is set only once the second wait has one, or a wait still running would look
  // finished.
  return {
    ...rest,
    id: first.id,
    ...(startTime !== undefined && { startTime }),
    ...(second.endTime !== undefined && { endTime }),
    ...(warnings.length > 0 && { warnings })
  }
}
