import { tracked } from "@trpc/server"
import type { sessionTurnRoutes } from "#shared/service/code/routes/sessionTurns.ts"
import type { AppServerResponseError } from "../../../agent-runtime/index.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import { notServedByThisHost, refusal } from "../../errors/refusals.ts"
import { appServerErrorCode } from "../../local/appServerErrorCode.ts"
import { assertLocalAnnotationsAllowed } from "../assertLocalAnnotationsAllowed.ts"
import type { SessionSources } from "../sessionSources.ts"
import { heldRoutes } from "./heldRoutes.ts"

/** Messages, turns, and messages that wait for their turn. */
export function createSessionTurnRoutes(
  sources: SessionSources
): CodeImplementation<typeof sessionTurnRoutes> {
  const { held } = heldRoutes(sources)
  const sendMessage = held("sendMessage")

  return {
    async sendMessage(call) {
      try {
        await sendMessage(call)
      } catch (error) {
        // A conflict that tells no reason of its own.
        if (appServerErrorCode(error) !== "conflict") throw error
        const { data, message } = error as AppServerResponseError
        if (data["reason"] !== undefined) throw error
        throw refusal("BAD_REQUEST", message, "turn_running")
      }
    },
    steerMessage: held("steerMessage"),
    enqueueMessage: held("enqueueMessage"),
    replaceQueuedMessage: held("replaceQueuedMessage"),
    saveQueuedMessageEdit: held("saveQueuedMessageEdit"),
    cancelQueuedMessageEdit: held("cancelQueuedMessageEdit"),
    steerQueuedMessage: held("steerQueuedMessage"),
    removeQueuedMessage: held("removeQueuedMessage"),
    resumeQueue: held("resumeQueue"),
    interrupt: held("interrupt"),
    retryTurn: held("retryTurn"),
    respondToCallback: held("respondToCallback"),

    async *startQueuedMessageEdit({ callCloud, ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      if (target.type === "cloud") {
        yield* callCloud()
        return
      }
      for await (const { id, data } of target.localCode.startQueuedMessageEdit(input, ctx.signal)) {
        yield tracked(id, data)
      }
    },

    async editMessage({ ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      if (target.type === "cloud") {
        throw notServedByThisHost("Cloud session rewind is not implemented yet")
      }
      await assertLocalAnnotationsAllowed(ctx, input.content, input.sessionId)
      return target.localCode.editMessage(input)
    }
  }
}
