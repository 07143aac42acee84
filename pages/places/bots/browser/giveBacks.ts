import { useSyncExternalStore } from "react"
import {
  computeBackoffDelay,
  getErrorHttpStatus,
  getRetryAfterMs
} from "#shared/helpers/retry/index.ts"
import type { DadiVudClient } from "../../../bots/procedures/index.ts"
import { isComputerRefusal } from "../../../panels/browser/index.ts"
import { PageStore } from "../../../service/account-change/index.ts"

/** By bot, those that the service doesn't have yet. */
const onTheirWay = new PageStore<ReadonlyMap<string, "sent" | "failed">>(new Map())

/** How far a browser is that its user has given back. Null once the service has it. */
export const useGiveBack = (botId: string): "sent" | "failed" | null =>
  useSyncExternalStore(onTheirWay.subscribe, () => onTheirWay.get().get(botId) ?? null)

/**
 * Gives a bot's browser back. What fails is sent again, wherever its user looks meanwhile: the bot waits for it. False
 * when nobody held the browser any more.
 */
export async function giveBrowserBack(
  { computer }: Pick<DadiVudClient, "computer">,
  botId: string
): Promise<boolean> {
  note(botId, "sent")
  for (let failures = 1; onTheirWay.get().has(botId); failures++) {
    try {
      await computer.giveBack.mutate({ botId })
      note(botId, null)
      return true
    } catch (error) {
      if (isRefusedForGood(error)) break
      note(botId, "failed")
      const delay = computeBackoffDelay(failures, { baseMs: 2000, jitter: "equal" })
      const { promise, resolve } = Promise.withResolvers<void>()
      setTimeout(resolve, Math.max(delay, getRetryAfterMs(error) ?? 0))
      await promise
    }
  }
  note(botId, null)
  return false
}

/** A service that is asked too often says no, too, and means only now. */
export const isRefusedForGood = (error: unknown): boolean =>
  isComputerRefusal(error) && getErrorHttpStatus(error) !== 429

function note(botId: string, state: "sent" | "failed" | null): void {
  const others = [...onTheirWay.get()].filter(([other]) => other !== botId)
  onTheirWay.set(new Map(state === null ? others : [...others, [botId, state]]))
}
