import {
  createToolCallSharing,
  type CallSharedTool,
  type SharedToolCall
} from "./createToolCallSharing.ts"
import { classifySettledCall, getCooldownMs } from "./settledCalls.ts"

interface Hold {
  readonly until: number
  readonly strikes: number
  /** What calls get meanwhile. */
  readonly error: Error
}

/** Holds for every integration. */
const everyIntegration = ""

/**
 * Makes the tool calls of a page's apps. After a refusal an integration is left alone for a while, longer
 * each time; when our own service refuses, all of them are. Calls that come meanwhile fail as the refused
 * one did, and nothing is sent.
 */
export class ToolCallStore {
  readonly #share: CallSharedTool = createToolCallSharing()
  readonly #holds = new Map<string, Hold>()

  async callTool<Result>(call: SharedToolCall<Result>): Promise<Result> {
    const { integrationId = everyIntegration, send } = call
    for (const key of [everyIntegration, integrationId]) {
      const hold = this.#holds.get(key)
      if (hold && Date.now() < hold.until) throw hold.error
    }
    return this.#share({
      ...call,
      send: async () => {
        try {
          const result = await send()
          this.#holds.delete(integrationId)
          this.#holds.delete(everyIntegration)
          return result
        } catch (error) {
          this.#hold(integrationId, error)
          throw error
        }
      }
    })
  }

  #hold(integrationId: string, failure: unknown): void {
    const settled = classifySettledCall(failure)
    // A sign-in can happen at any moment: the next call finds out.
    if (settled.kind !== "wendle_limit" && settled.kind !== "connector_hold") return
    if (settled.kind === "connector_hold" && settled.reason === "needs_auth") return
    const key = settled.kind === "wendle_limit" ? everyIntegration : integrationId
    const last = this.#holds.get(key)
    const now = Date.now()
    // Calls that were refused together count once.
    if (last && now < last.until) return
    const strikes = (last?.strikes ?? 0) + 1
    const { error } = settled
    this.#holds.set(key, { until: now + getCooldownMs(error, strikes), strikes, error })
  }
}
