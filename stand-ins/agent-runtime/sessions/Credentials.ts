import { setTimeout as wait } from "node:timers/promises"
import {
  PlatformCredentialsResolveResponseSchema,
  type PlatformCredentials
} from "#shared/desktop/agent-runtime/appRequests.ts"
import type { Channel } from "../connection/Channel.ts"
import { TurnFailed } from "../tools/TurnHost.ts"

/** How long to wait before asking anew for what is missing only now. */
const RETRY_DELAYS_MS = [500, 2000, 5000]
const ANSWER_TIMEOUT_MS = 30_000

/** What opens the service for each account, as the app has given it. It stands nowhere but here. */
export class Credentials {
  readonly #held = new Map<string, Extract<PlatformCredentials, { status: "available" }>>()

  /** Makes sure that there is one before the agent works for an account. */
  async require(followers: Iterable<Channel>, signal: AbortSignal): Promise<void> {
    const channel = [...followers].find(({ options }) => options?.account !== undefined)
    const account = channel?.options?.account
    if (!channel || account === undefined) return
    const held = this.#held.get(account)
    if (held && (held.expiresAt ?? Infinity) > Date.now()) return
    for (const delay of [...RETRY_DELAYS_MS, undefined]) {
      const patience = AbortSignal.any([signal, AbortSignal.timeout(ANSWER_TIMEOUT_MS)])
      const answer = await channel.ask("platformCredentials/resolve", {}, patience)
      const credentials = PlatformCredentialsResolveResponseSchema.parse(answer)
      if (credentials.status === "available") {
        this.#held.set(account, credentials)
        return
      }
      if (delay === undefined || credentials.reason !== "transient") break
      await wait(delay, undefined, { signal })
    }
    throw new TurnFailed("unauthorized", "The account's credential is missing")
  }

  forget(): void {
    this.#held.clear()
  }
}
