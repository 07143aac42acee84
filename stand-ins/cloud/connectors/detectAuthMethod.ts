/*
 * Knocks at a server with the given headers, then without any, and looks for OAuth metadata only
 * when it is refused both ways. Each step can end the search, so their order decides the answer:
 * headers that open the server give HTTP before anyone asks whether it opens without them.
 */
import type { ConnectorServer, DetectedAuthMethod } from "#shared/service/connectors.ts"
import { askForTerms, knockAt, patientFetch } from "./openServer.ts"

/** Finds out from the server itself how people sign in to it. */
export async function detectAuthMethod({
  server,
  headers,
  auth_data
}: ConnectorServer): Promise<DetectedAuthMethod> {
  if (headers) {
    const welcome = await knockAt(server, { headers })
    if (welcome !== "refused") return welcome === "open" ? "HTTP" : "INVALID"
  }
  const welcome = await knockAt(server)
  if (welcome !== "refused") return welcome === "open" ? "NO_AUTH" : "INVALID"
  const authorization = await findAuthorization(server)
  // Refused and without OAuth metadata, the server is taken to want a key: INVALID_HTTP if one was
  // tried, HTTP if none was.
  if (!authorization) return headers ? "INVALID_HTTP" : "HTTP"
  return auth_data || authorization.registration_endpoint ? "OAUTH2" : "OAUTH2_CLIENT_INFO_REQUIRED"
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
    return undefined
  }
}
