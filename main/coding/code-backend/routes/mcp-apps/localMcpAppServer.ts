/*
 * Resolves a session to the local operations that serve its MCP apps, together with the signed-in
 * account. A session of the cloud is refused before the account is asked for.
 */
import type { CodeRequestContext } from "../../contract/CodeRequestContext.ts"
import { notServedByThisHost, refusal } from "../../errors/refusals.ts"
import type { LocalSessions } from "../../local/LocalCode.ts"
import type { SessionSources } from "../sessionSources.ts"

export const LOCAL_MCP_APPS_ONLY = "MCP Apps are only available in sessions on this machine."

/** Who answers for the apps of a session, and whose they are. */
export async function localMcpAppServer(
  sessionSources: SessionSources,
  ctx: CodeRequestContext,
  sessionId: string
): Promise<{ readonly localCode: LocalSessions; readonly owner: string }> {
  const target = await sessionSources.target(ctx, sessionId)
  if (target.type === "cloud") throw notServedByThisHost(LOCAL_MCP_APPS_ONLY)
  // No local backend and no owner end alike in the refusal below, so callers never get an answer
  // without an owner.
  const owner = await (await ctx.localCodeProvider.getOrStart())?.owner()
  if (owner) return { localCode: target.localCode, owner }
  const message = "Could not tell which account is signed in. Try again."
  throw refusal("SERVICE_UNAVAILABLE", message)
}
