/**
 * Answers what happens in a run: one event a line, as JSON, until the run is over. An empty line now and
 * then says only that the connection still stands.
 */
export const runEventsPath = "/api/workflow/events"

/** Between two empty lines. */
export const runEventsPulseMs = 15_000

/** With `after`, the last event that is known, only those that came since; else the whole state first. */
export interface RunEventsRequest {
  readonly executionId: string
  readonly after?: string
}

export function getRunEventsUrl({ executionId, after }: RunEventsRequest): string {
  const url = `${runEventsPath}?executionId=${encodeURIComponent(executionId)}`
  return after === undefined ? url : `${url}&after=${encodeURIComponent(after)}`
}
