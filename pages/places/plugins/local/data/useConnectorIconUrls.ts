/*
 * Picks the icon addresses of the given connectors out of the account's whole connector list.
 * Without ids nothing is fetched, and until there is a list the map is empty.
 */
import { useQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"

/**
 * Five minutes, in which another mount doesn't fetch the list again.
 */
const CONNECTOR_ICONS_STALE_MS = 300_000

/** By the names of the account's connectors. Those without an icon are left out. */
export function useConnectorIconUrls(connectorIds: readonly string[]): ReadonlyMap<string, string> {
  const { data: connectors = [] } = useQuery(
    procedureUtils.integrations.connectorIntegrationsWithCredentialStatus.queryOptions(undefined, {
      enabled: connectorIds.length > 0,
      staleTime: CONNECTOR_ICONS_STALE_MS
    }),
    queryClient
  )
  const asked = new Set(connectorIds)
  return new Map(
    connectors.flatMap(({ name, icon_url }) =>
      icon_url && asked.has(name) ? [[name, icon_url]] : []
    )
  )
}
