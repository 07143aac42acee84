import { setTimeout as sleep } from "node:timers/promises"
import { diff, type StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import type { SessionPublisher } from "./createSubscriptionPublisher.ts"
import { reuseUnchangedMessages } from "./reuseUnchangedMessages.ts"
import { sessionStateFromAppServerState } from "./sessionStateFromAppServerState.ts"

/** A page paints no faster. What comes meanwhile is one change. */
const FRAME_MS = 16
/** Long transcripts cost more to compare: so much of the time is left for all else. */
const REST_TIMES = 4

export type HistoryCut = NonNullable<CodeSessionState["historyCuts"]>[number]
export type SessionPatches = readonly StatePatch<CodeSessionState>[]

/**
 * A session as one page follows it: the whole state, then what turns it into each later one. The two
 * last arguments are asked anew for every state.
 */
export function sessionStatePatches(
  codeSessionId: string,
  initialState: AppServerPublicState,
  publisher: SessionPublisher,
  liveFromTurn: () => number | undefined,
  historyCuts: () => readonly HistoryCut[]
): AsyncIterableIterator<SessionPatches, undefined> {
  const states = publisher.subscribe(initialState)
  let sent: CodeSessionState | undefined
  let nextAt = -Infinity

  const next = async (): Promise<IteratorResult<SessionPatches, undefined>> => {
    for (;;) {
      const wait = nextAt - performance.now()
      if (wait > 0) await sleep(wait, undefined, { ref: false })
      const { value: state } = await states.next()
      if (!state) return { done: true, value: undefined }
      const start = performance.now()
      const cuts = historyCuts()
      const shown = reuseUnchangedMessages(sent, {
        ...sessionStateFromAppServerState(state, codeSessionId, liveFromTurn()),
        ...(cuts.length > 0 && { historyCuts: [...cuts] })
      })
      const patches = diff(sent, shown)
      sent = shown
      const end = performance.now()
      nextAt = end + Math.max(FRAME_MS, REST_TIMES * (end - start))
      if (patches.length > 0) return { done: false, value: patches }
    }
  }
  return {
    next,
    return: async () => {
      states.close()
      return { done: true, value: undefined }
    },
    [Symbol.asyncIterator]() {
      return this
    }
  }
}
