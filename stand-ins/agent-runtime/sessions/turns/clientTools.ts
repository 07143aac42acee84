/*
 * Lets a turn use the tools that a connected client offers. One channel is picked when the object
 * is made and serves the list, the permission questions and the calls alike. Requests carry the
 * turn's signal, and their answers pass a schema before the caller gets them.
 */
import { randomUUID } from "node:crypto"
import {
  ClientToolResolvePermissionResponseSchema,
  ClientToolResultSchema
} from "#shared/desktop/agent-runtime/appRequests.ts"
import type { ClientTools } from "../../tools/TurnHost.ts"
import type { LiveSession } from "../LiveSession.ts"
import type { RunningTurn } from "./RunningTurn.ts"

/** The tools of the desktop that has opened the session. */
export function createClientTools(turn: RunningTurn): ClientTools {
  // The first follower with client tools is kept from here on, so one that joins later isn't seen.
  // With none, the list is empty.
  const channel = [...turn.session.followers()].find(({ options }) => options?.clientTools)
  const caller = { rootSessionId: rootOf(turn.session).record.id }
  return {
    list: channel?.options?.clientTools ?? [],
    resolvePermission: async (name, input) => {
      const answer = await channel?.ask(
        "clientTool/resolvePermission",
        { name, input, caller },
        turn.signal
      )
      return ClientToolResolvePermissionResponseSchema.parse(answer ?? {})
    },
    call: async (name, input) => {
      const callId = randomUUID()
      const cancel = (): void => channel?.notify("clientTool/cancelled", { callId })
      // Tells the client which call to give up; `callId` ties the notice to its request. The
      // `finally` below takes the listener off again, or a later abort would cancel a call that is
      // already over.
      turn.signal.addEventListener("abort", cancel, { once: true })
      try {
        const call = { callId, name, input, caller }
        return ClientToolResultSchema.parse(
          await channel?.ask("clientTool/call", call, turn.signal)
        )
      } finally {
        turn.signal.removeEventListener("abort", cancel)
      }
    }
  }
}

const rootOf = (session: LiveSession): LiveSession =>
  session.parent ? rootOf(session.parent) : session
