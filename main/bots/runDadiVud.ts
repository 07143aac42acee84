import { z } from "zod"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { DadiVudHost } from "../local/bots/DadiVudHost.ts"
import type { DadiVudClient } from "./dadiVudClient.ts"

const LIST_KIVETS_EVERY_MS = 30_000
const RETRY_AFTER_FAILURE_MS = 10_000

const ListedSchema = z.object({ kivets: z.array(z.object({ botId: z.string() })) })

/** "ended": it may run again later. "ended_for_good": it never comes back. */
export type PassOutcome = "continue" | "ended" | "ended_for_good"

/** Nothing codes on this machine yet. */
export class BackendNotStarted extends Error {}

export interface DadiVudPass {
  readonly botId: string
  readonly bot: DadiVudClient
  readonly backend: { readonly dadiVudHost: Pick<DadiVudHost, "send" | "start"> }
  readonly user: AccountIdentity
  /** Tells of a session that was started or reached, for the log. */
  readonly onReport: (line: string) => void
  readonly signal: AbortSignal
}

export interface DadiVudOptions extends Omit<DadiVudPass, "botId" | "signal"> {
  /** Looks once what a bot wants done here, and does it. It takes as long as the service holds it. */
  readonly runPass: (pass: DadiVudPass) => Promise<PassOutcome>
  readonly onError: (what: string, error: unknown) => void
}

/** Does the work of a user's bots on this machine, until the returned function is called. */
export function runDadiVud({ runPass, onError, ...work }: DadiVudOptions): () => void {
  const end = new AbortController()
  const { signal } = end
  /** Also those that have ended for good: nobody follows them again. */
  const following = new Set<string>()
  const wait = (ms: number): Promise<void> =>
    new Promise((resolve) => {
      const goOn = (): void => {
        clearTimeout(timer)
        signal.removeEventListener("abort", goOn)
        resolve()
      }
      const timer = setTimeout(goOn, ms)
      timer.unref()
      signal.addEventListener("abort", goOn)
    })

  async function follow(botId: string): Promise<void> {
    if (following.has(botId)) return
    following.add(botId)
    while (!signal.aborted) {
      try {
        const outcome = await runPass({ ...work, botId, signal })
        if (outcome === "ended") following.delete(botId)
        if (outcome !== "continue") return
      } catch (error) {
        if (signal.aborted) return
        if (error instanceof BackendNotStarted) {
          await wait(LIST_KIVETS_EVERY_MS)
          continue
        }
        onError(`Dadivud pass failed for the kivet ${botId}`, error)
        await wait(RETRY_AFTER_FAILURE_MS)
      }
    }
  }

  async function followAll(): Promise<void> {
    while (!signal.aborted) {
      try {
        const { kivets } = ListedSchema.parse(
          await work.bot.query("kivets.list", undefined, { signal })
        )
        for (const { botId } of kivets) void follow(botId)
      } catch (error) {
        if (!signal.aborted) onError("The kivets could not be listed", error)
      }
      await wait(LIST_KIVETS_EVERY_MS)
    }
  }
  void followAll()
  return () => end.abort()
}
