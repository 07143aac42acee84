import { randomUUID } from "node:crypto"
import { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import { TurnFailed, type SessionOrder, type StartedSession } from "../../tools/TurnHost.ts"
import type { RunningTurn } from "./RunningTurn.ts"

/** Has the app start a session for its user; the runtime alone could not show it. */
export async function startSession(
  { session, signal }: RunningTurn,
  order: SessionOrder
): Promise<StartedSession> {
  const catalogue = session.runtime
    .audience("catalogue")
    .filter(({ purpose }) => purpose === "catalogue")
  // Where several processes share the work, only one of them has the catalogue's connection.
  const channel = [...catalogue, ...session.followers()].find(
    ({ options }) => options?.sessionSpawn
  )
  if (!channel) throw new TurnFailed("unavailable", "This app starts no sessions for an agent")
  const { id: parentSessionId, cwd } = session.record
  const request = { idempotencyKey: randomUUID(), parentSessionId, cwd, ...order }
  const answer = await channel.ask("sessionSpawn/start", request, signal)
  return appRequests["sessionSpawn/start"].result.parse(answer)
}
