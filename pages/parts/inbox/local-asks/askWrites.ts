import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { PageStore } from "../../../service/account-change/index.ts"
import { codeTrpcKeys, type CodeClient } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { LocalAsk } from "./localAsk.ts"

export type AskWrite =
  /** Sent, or on its way. */
  | { readonly isAnswered: true; readonly at: number; readonly chosen: string | null }
  /** `reason` is what the service says against it; null for an answer that did not get there. */
  | { readonly isAnswered: false; readonly reason: string | null }

/** By key. It outlives the page with the inbox: an answer may fail when its user has gone elsewhere. */
export const askWrites = new PageStore<ReadonlyMap<string, AskWrite>>(new Map())

const setWrite = (key: string, write: AskWrite | null): void => {
  const writes = new Map(askWrites.get())
  if (write) writes.set(key, write)
  else writes.delete(key)
  askWrites.set(writes)
}

export interface LocalAnswer {
  readonly result: CallbackAnswer
  /** The answer in words, for the list. */
  readonly chosen: string | null
}

/** Shows it as answered at once. What comes back says whether it is, and else why not. */
export async function answerLocalAsk(
  client: CodeClient,
  { key, kind, ask, callback }: LocalAsk,
  { result, chosen }: LocalAnswer
): Promise<AskWrite> {
  setWrite(key, { isAnswered: true, at: Date.now(), chosen })
  const { callbackId } = callback
  const refusal = await client.pendingAsks.answer
    .mutate({ sessionId: ask.sessionId, callbackId, kind, result })
    .then(({ answered, reason = "other" }): AskWrite | null =>
      answered ? null : { isAnswered: false, reason }
    )
    .catch(async (error: unknown): Promise<AskWrite | null> => {
      logFailure("Failed to answer a request of an agent", { error })
      // Perhaps the agent has got it, and only the word of that was lost.
      return (await isStillOpen(client, callbackId)) ? { isAnswered: false, reason: null } : null
    })
  if (refusal) {
    setWrite(key, refusal)
    // Perhaps somebody else was faster.
    void queryClient.invalidateQueries(codeTrpcKeys.pendingAsks.pathFilter())
    return refusal
  }
  const answered = askWrites.get().get(key)!
  void settle(key, callbackId)
  return answered
}

async function isStillOpen(client: CodeClient, callbackId: string): Promise<boolean> {
  try {
    const latest = await client.pendingAsks.list.query({})
    queryClient.setQueryData(codeTrpcKeys.pendingAsks.list.queryKey({}), latest)
    return latest.asks.some(({ callback }) => callback.callbackId === callbackId)
  } catch {
    return true
  }
}

/** From then on the lists say themselves how it has ended. */
async function settle(key: string, callbackId: string): Promise<void> {
  const { history, list } = codeTrpcKeys.pendingAsks
  // What is on its way was asked for before the answer.
  await queryClient.cancelQueries(history.pathFilter())
  try {
    await queryClient.refetchQueries(history.pathFilter(), { throwOnError: true })
  } catch {
    // Until they can be read, the page remembers it.
    return
  }
  queryClient.setQueryData(
    list.queryKey({}),
    (known) =>
      known && {
        ...known,
        asks: known.asks.filter(({ callback }) => callback.callbackId !== callbackId)
      }
  )
  setWrite(key, null)
}
