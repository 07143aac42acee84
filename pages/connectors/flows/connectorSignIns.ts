import { keepForAccount } from "../../account-change/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { invalidateConnector } from "../data/connectorReads.ts"
import { getConnectorStatus } from "../model/connectorStatus.ts"

/** What a link into the app says of a sign-in. */
export interface ConnectorAuthResult {
  readonly outcome: "none" | "error" | "success"
  readonly connectorId?: string
}

/** Ids of connectors to which the user is signing in, in the browser. */
const begun = new Set<string>()
keepForAccount({ reset: () => begun.clear() })

export const noteConnectorSignIn = (connectorId: string): void => void begun.add(connectorId)

/**
 * How a sign-in ended that this page has begun. Any website can open a link that claims it, so the
 * service has the last word, and each success counts once.
 */
export async function confirmConnectorSignIn({
  outcome,
  connectorId = ""
}: ConnectorAuthResult): Promise<ConnectorAuthResult["outcome"]> {
  if (outcome === "none" || !begun.has(connectorId)) return "none"
  // The user may try again on the same page of the browser.
  if (outcome === "error") return "error"
  const { integrations } = procedureUtils
  const connectors = await queryClient.fetchQuery(
    integrations.connectorIntegrationsWithCredentialStatus.queryOptions(undefined, { staleTime: 0 })
  )
  const connector = connectors.find(({ id }) => id === connectorId)
  const isConnected = connector && getConnectorStatus(connector.computedInfo) === "connected"
  if (!isConnected || !begun.delete(connectorId)) return "none"
  void invalidateConnector(connectorId)
  return "success"
}
