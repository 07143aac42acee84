import { TRPCClientError } from "@trpc/client"

/** What the browser's `fetch` says when no answer came, or only a part of it. */
const fetchFailure = /failed to fetch|fetch failed|network ?error|load failed/i

/** Whether the service could not be reached: it has neither answered nor refused. */
export function isNetworkError(error: unknown): boolean {
  if (error instanceof TRPCClientError) {
    // The main process tells no more of a call that got no answer than that it failed.
    return !error.shape && !error.data && !error.meta?.["response"]
  }
  return error instanceof TypeError && fetchFailure.test(error.message)
}
