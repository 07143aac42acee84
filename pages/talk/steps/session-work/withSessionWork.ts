/*
 * Brings the steps read from messages up to date with the processes and agents the session knows.
 * Outcomes are first gathered in one map, then each step that started something looks up its own
 * by id, and a running wait for input gets the list of what still goes on. The input is never
 * changed: steps that gain something are copied.
 */
import type { HarnessStep, WorkOutcome } from "../HarnessStep.ts"
import { getDistinctAgentIconIndices } from "./agentIcons.ts"
import {
  getBackgroundProcessOutcome,
  getWaitTargets,
  type BackgroundProcess,
  type SessionSubagent
} from "./waitTargets.ts"

export interface SessionWork {
  readonly backgroundProcesses: readonly BackgroundProcess[]
  readonly subagents: readonly SessionSubagent[]
}

/**
 * Messages tell when a process or an agent was started, the session knows what has become of it since.
 * Steps that have nothing to do with either stay the same objects.
 */
export function withSessionWork(
  steps: readonly HarnessStep[],
  { backgroundProcesses, subagents }: SessionWork
): readonly HarnessStep[] {
  if (backgroundProcesses.length === 0 && subagents.length === 0) return steps
  // The prefixes keep apart a process and an agent that have the same id.
  const outcomes = new Map<string, WorkOutcome>([
    ...backgroundProcesses.map(
      (process) => [`process:${process.processId}`, getBackgroundProcessOutcome(process)] as const
    ),
    ...subagents.map(
      ({ subagentId, state }) =>
        [`subagent:${subagentId}`, subagentOutcomes[state] ?? "unknown"] as const
    )
  ])
  return steps.map((step) => {
    if (step.kind === "wait" && step.mode === "input" && step.state === "running") {
      // Pictures are given out over all agents, also finished ones, so that an agent keeps its
      // picture when another in the list finishes.
      const iconIndices = getDistinctAgentIconIndices(subagents.map(({ subagentId }) => subagentId))
      return { ...step, targets: getWaitTargets(backgroundProcesses, subagents, iconIndices) }
    }
    if (step.kind === "process_operation" && step.operation === "start") {
      // Nothing is found for a process the session does not list, and the step then stays as it
      // was. A listed one with an unclear status does get "unknown".
      const workOutcome = outcomes.get(`process:${step.processId}`)
      return workOutcome ? { ...step, workOutcome } : step
    }
    if (step.kind === "subagent_operation" && step.operation === "spawn") {
      const workOutcome = outcomes.get(`subagent:${step.subagentId}`)
      return workOutcome ? { ...step, workOutcome } : step
    }
    return step
  })
}

/**
 * A state that is not in here gives `undefined`, which the lookup above turns into "unknown".
 */
const subagentOutcomes: Readonly<Partial<Record<string, WorkOutcome>>> = {
  pending: "running",
  running: "running",
  waiting: "waiting",
  done: "succeeded",
  failed: "failed",
  interrupted: "stopped"
}
