import type { CallToolResult } from "@modelcontextprotocol/client"

export type AppCallResults = ReturnType<typeof createAppCallResults>

/** What apps have asked for comes through their threads. Here each of them waits for its own. */
export function createAppCallResults() {
  const waiting = new Map<string, (result: CallToolResult | null) => void>()
  return {
    /** Gives null when there is none in time. */
    wait: (callId: string, timeoutMs: number): Promise<CallToolResult | null> =>
      new Promise((resolve) => {
        const settle = (result: CallToolResult | null): void => {
          clearTimeout(timer)
          waiting.delete(callId)
          resolve(result)
        }
        const timer = setTimeout(settle, timeoutMs, null)
        waiting.set(callId, settle)
      }),
    deliver: (callId: string, result: CallToolResult): void => waiting.get(callId)?.(result),
    isAwaited: (callId: string): boolean => waiting.has(callId),
    isAnyAwaited: (): boolean => waiting.size > 0
  }
}
