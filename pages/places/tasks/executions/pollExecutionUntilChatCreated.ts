import type { AppRouteContext } from "../../../service/routes/index.ts"

const EXECUTION_POLL_MAX_ATTEMPTS = 60
const EXECUTION_POLL_INTERVAL_MS = 1000

export interface ExecutionPoll {
  readonly executionId: string
  /** Reads again whatever lists the chat. */
  readonly invalidate: () => Promise<unknown>
  readonly utils: Pick<AppRouteContext, "queryClient" | "procedureUtils">
}

/** Follows a run that somebody has started until its chat is there. It gives up without a word. */
export async function pollExecutionUntilChatCreated({
  executionId,
  invalidate,
  utils: { queryClient, procedureUtils }
}: ExecutionPoll): Promise<void> {
  const read = procedureUtils.scheduledTask.getTriggeredExecutionStatus.queryOptions(
    { executionId },
    { staleTime: 0, retry: false }
  )
  for (let attempt = 1; attempt <= EXECUTION_POLL_MAX_ATTEMPTS; attempt++) {
    const execution = await queryClient.fetchQuery(read).catch(() => null)
    if (!execution) return
    if (execution.status === "available") {
      await invalidate()
      return
    }
    if (attempt < EXECUTION_POLL_MAX_ATTEMPTS) {
      await new Promise((resolve) => setTimeout(resolve, EXECUTION_POLL_INTERVAL_MS))
    }
  }
}
