import { isRootPatch } from "#shared/helpers/state-patch/index.ts"
import type { WorkflowExecutionState, WorkflowRunEvent } from "#shared/records/workflows/index.ts"
import { applyPatches } from "./applyPatches.ts"
import { isWorkflowExecutionFinished } from "./runStatus.ts"

type State = WorkflowExecutionState | null

/**
 * The state after events that came together. Each change copies the list of steps, so those that follow
 * each other are one: a run of twice as many steps would take four times as long otherwise.
 */
export function takeRunEvents(state: State, events: readonly WorkflowRunEvent[]): State {
  let taken = state
  for (let start = 0, end = 1; start < events.length; start = end++) {
    if (getSequence(events[start]!) > getMark(taken)) {
      while (events[end] && canJoin(events[end - 1]!, events[end]!)) end++
    }
    const group = events.slice(start, end)
    taken = takeRunEvent(taken, {
      id: group.at(-1)!.id,
      data: group.flatMap(({ data }) => data)
    })
  }
  return taken
}

/** Neither begins a new state or ends the run, and none is older than the one before it. */
const canJoin = (first: WorkflowRunEvent, next: WorkflowRunEvent): boolean =>
  getSequence(next) > getSequence(first) && changesStepsOnly(first) && changesStepsOnly(next)

const changesStepsOnly = ({ data }: WorkflowRunEvent): boolean =>
  data.every((patch) => !isRootPatch(patch) && !patch.path.startsWith("/data"))

const getSequence = ({ id }: WorkflowRunEvent): number => Number.parseInt(id, 10)

/** Of the last event that was applied. */
const getMark = (state: State): number => state?.data.lastBrokerSequence ?? -1

/** The state after an event. Those that came before do nothing, and a finished run stays as it is. */
export function takeRunEvent(state: State, event: WorkflowRunEvent): State {
  if (state && isWorkflowExecutionFinished(state)) return state
  const sequence = getSequence(event)
  if (sequence <= getMark(state)) return state
  const next = applyPatches(state, event.data) ?? state
  if (!next || !event.id) return next
  return { ...next, data: { ...next.data, lastBrokerSequence: sequence } }
}
