/*
 * Lends a connected client to a callback and keeps the credential's record in step with how the
 * server took it. The credential comes from credentialInUse, the connection from openServer, and
 * the client is closed whether the callback succeeds or throws. Success and refusal are both
 * written to the store, while other failures leave its refusal mark as it was.
 */
import type { Client } from "@modelcontextprotocol/client"
import { TRPCError } from "@trpc/server"
import { CREDENTIALS_REJECTED } from "#shared/records/connectors/credentialFields.ts"
import type { ConnectorStore, StoredCredential } from "./ConnectorStore.ts"
import { credentialInUse } from "./describeConnector.ts"
import { OAuthClient } from "./OAuthClient.ts"
import { findMissingScope, isRefusal, openServer, type ServerIdentity } from "./openServer.ts"

/** Opens a connector's server as the person would, and notes whether it still takes the credential. */
export async function withConnector<Result>(
  store: ConnectorStore,
  id: string,
  use: (client: Client) => Promise<Result>,
  patienceMs?: number
): Promise<Result> {
  const connector = store.find(id)
  const credential = credentialInUse(connector)
  // A refused credential may pass: it is tried again, and a success below clears the mark.
  if (connector.server === null || !credential) {
    throw new TRPCError({ code: "PRECONDITION_FAILED", message: "Not connected" })
  }
  // The change is laid over what the store knows at that moment, not over the credential read
  // above. Otherwise the note after a call would put back the old session when OAuthClient has
  // handed over a new one meanwhile.
  const update = (change: Partial<StoredCredential>) =>
    store.changeCredential(id, credential.name, (known) => ({ ...known, ...change }))
  try {
    const client = await openServer(connector.server, toIdentity(credential, update), patienceMs)
    try {
      const result = await use(client)
      update({ isRefused: false, checkedAt: new Date().toISOString() })
      return result
    } finally {
      await client.close()
    }
  } catch (cause) {
    // Errors of the callback arrive here too, so whatever isn't a refusal becomes BAD_GATEWAY,
    // with the error as its cause.
    if (!(await isRefusal(cause))) throw unreachable(cause)
    const missingScope = await findMissingScope(cause, credential.oauth?.tokens?.scope)
    update({
      isRefused: true,
      checkedAt: new Date().toISOString(),
      ...(missingScope !== undefined && { missingScope })
    })
    throw new TRPCError({ code: "PRECONDITION_FAILED", message: CREDENTIALS_REJECTED, cause })
  }
}

export const unreachable = (cause?: unknown): TRPCError =>
  new TRPCError({ code: "BAD_GATEWAY", message: "The connector's server doesn't answer", cause })

function toIdentity(
  { headers, oauth }: StoredCredential,
  update: (change: Partial<StoredCredential>) => void
): ServerIdentity {
  return {
    ...(headers && { headers }),
    ...(oauth && { authProvider: new OAuthClient(oauth, (session) => update({ oauth: session })) })
  }
}
