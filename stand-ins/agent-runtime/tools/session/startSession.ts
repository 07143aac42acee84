import type { Tool } from "../Tool.ts"
import type { SessionOrder, StartedSession } from "../TurnHost.ts"

/** Gives the user one more session, with an agent of its own at work. */
export const startSession: Tool<SessionOrder, StartedSession> = {
  name: "oska.start_session",
  kind: "session",
  prepare: (order, { turn }) => ({
    access: { kind: "none" },
    display: { summary: `Start the session “${order.title}”`, content: order.prompt },
    async run() {
      const session = await turn.startSession(order)
      const { sessionId, title, url } = session
      return { value: session, output: { session_id: sessionId, title, url } }
    }
  })
}
