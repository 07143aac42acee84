export type NextStep =
  | { readonly isDone: true }
  | { readonly isDone: false; readonly pauseMs: number }

const shortestPauseMs = 5000
const longestPauseMs = 15 * 60_000

/** What to do with an envelope after the reporter's answer. Null means that none came. */
export function chooseNextStep(
  answer: Pick<Response, "status" | "headers"> | null,
  earlierFailures: number
): NextStep {
  const status = answer?.status ?? 0
  // What it refuses for good, such as one that is too large, would be refused again.
  if (status >= 200 && status < 500 && status !== 408 && status !== 429) return { isDone: true }
  const wantedMs = 1000 * Number(answer?.headers.get("retry-after") ?? 0) || 0
  const ownMs = shortestPauseMs * 2 ** Math.min(earlierFailures, 10)
  return { isDone: false, pauseMs: Math.min(Math.max(wantedMs, ownMs), longestPauseMs) }
}
