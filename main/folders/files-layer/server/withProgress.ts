import type { ServerContext } from "@modelcontextprotocol/server"

/** Tells a client that asked for it, now and then, that its call is still at work. */
export async function withProgress<Result>({
  context: { mcpReq: request },
  intervalMs,
  operation
}: {
  readonly context: ServerContext
  readonly intervalMs: number
  readonly operation: () => Promise<Result>
}): Promise<Result> {
  const progressToken = request["_meta"]?.progressToken
  if (progressToken === undefined) return operation()
  const startedAt = performance.now()
  const timer = setInterval(() => {
    const progress = Math.round(performance.now() - startedAt)
    request
      .notify({ method: "notifications/progress", params: { progressToken, progress } })
      // The call goes on without anybody watching.
      .catch(() => {})
  }, intervalMs)
  try {
    return await operation()
  } finally {
    clearInterval(timer)
  }
}
