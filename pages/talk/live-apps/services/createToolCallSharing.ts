/** Nobody wants an answer that is older, even if it is still on its way. */
const MAX_SHARED_CALL_AGE_MS = 30_000

export interface ToolCallParams {
  readonly name: string
  readonly arguments?: Readonly<Record<string, unknown>> | undefined
}

export interface SharedToolCall<Result> {
  readonly integrationId: string | undefined
  readonly params: ToolCallParams
  readonly send: () => Promise<Result>
  /** Whether the tool only reads. */
  readonly isReadOnly: () => Promise<boolean>
}

interface RunningCall {
  readonly result: Promise<unknown>
  readonly sentAt: number
}

export type CallSharedTool = <Result>(call: SharedToolCall<Result>) => Promise<Result>

/** Several views that ask the same at the same time cost one request. */
export function createToolCallSharing(): CallSharedTool {
  const running = new Map<string, RunningCall>()

  return async <Result>({ integrationId, params, send, isReadOnly }: SharedToolCall<Result>) => {
    const key = makeCallKey(integrationId, params)
    if (key === null) return send()
    const entry = running.get(key)
    if (entry && isFresh(entry)) {
      const canShare = await isReadOnly().catch(() => false)
      if (canShare && isFresh(entry)) return entry.result as Promise<Result>
      return send()
    }
    const call: RunningCall = { result: send(), sentAt: Date.now() }
    running.set(key, call)
    const forget = (): void => {
      if (running.get(key) === call) running.delete(key)
    }
    call.result.then(forget, forget)
    return call.result as Promise<Result>
  }
}

const isFresh = ({ sentAt }: RunningCall): boolean => Date.now() - sentAt < MAX_SHARED_CALL_AGE_MS

/** Equal only for equal calls of the same integration. Null for one that belongs to none. */
const makeCallKey = (
  integrationId: string | undefined,
  { name, arguments: input = {} }: ToolCallParams
): string | null =>
  integrationId === undefined ? null : JSON.stringify([integrationId, name, input])
