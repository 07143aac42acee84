/*
 * Finds the sign-in method by knocking with the given headers, then without, and by looking for
 * OAuth metadata after a refusal. Only a refusal leads on to the next step: an open server settles
 * the method, and any other welcome ends in INVALID through toTrouble, with the trouble named
 * where it is known.
 */
import type { ConnectorServer, ServerVerification } from "#shared/service/connectors.ts"
import { askForTerms, knockAt, patientFetch, type Welcome } from "./openServer.ts"

/** Finds out from the server itself how people sign in to it. */
export async function verifyServer({
  server,
  headers,
  auth_data
}: ConnectorServer): Promise<ServerVerification> {
  if (headers) {
    const welcome = await knockAt(server, { headers })
    if (welcome === "open") return { authMethod: "HTTP" }
    if (welcome !== "refused") return toTrouble(welcome)
  }
  const welcome = await knockAt(server)
  if (welcome === "open") return { authMethod: "NO_AUTH" }
  if (welcome !== "refused") return toTrouble(welcome)
  const authorization = await findAuthorization(server)
  if (!authorization) return { authMethod: headers ? "INVALID_HTTP" : "HTTP" }
  // A client that is known already needs no registration. Without auth_data and without a
  // registration endpoint, the person has to bring the client's data.
  const isKnown = auth_data || authorization.registration_endpoint
  return { authMethod: isKnown ? "OAUTH2" : "OAUTH2_CLIENT_INFO_REQUIRED" }
}

function toTrouble(welcome: Exclude<Welcome, "open" | "refused">): ServerVerification {
  // No trouble is named here, as nothing more is known than that no usable server answered.
  if (welcome === "no server") return { authMethod: "INVALID" }
  return { authMethod: "INVALID", trouble: welcome === "busy" ? "busy" : "old_transport" }
}

/** What the server's authorization server says of itself, if it has one. */
async function findAuthorization(server: string) {
  const { discoverOAuthServerInfo } = await import("@modelcontextprotocol/client")
  const { resourceMetadataUrl } = await askForTerms(server)
  try {
    const { authorizationServerMetadata } = await discoverOAuthServerInfo(server, {
      ...(resourceMetadataUrl && { resourceMetadataUrl }),
      fetchFn: patientFetch
    })
    return authorizationServerMetadata
  } catch {
    // Failed discovery counts as no authorization server, so the method falls back to a key.
    return undefined
  }
}
