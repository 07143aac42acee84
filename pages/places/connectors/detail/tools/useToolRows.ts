/*
 * Reads the tools and the preferences with two queries and joins them into rows once both have
 * data. A failure counts as an error only while there are no rows, so a failed refetch leaves the
 * earlier ones on the page. When the tools cannot be read, the cached connector details and lists
 * are invalidated as well.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useMemo } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  connectorPreferencesRead,
  invalidateConnectorLists
} from "../../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { toToolRows, type ToolRow } from "./toolRows.ts"

interface ToolRows {
  /** Undefined while they load. */
  readonly rows: readonly ToolRow[] | undefined
  readonly isError: boolean
  readonly retry: () => void
}

/** The tools of a connector that can be called. */
export function useToolRows(connector: Connector): ToolRows {
  const { id: integrationId } = connector
  // Data stays fresh for 30 seconds. Without retries a refusal shows at once instead of after
  // several attempts.
  const tools = useQuery(
    procedureUtils.integrations.connectorTools.queryOptions(
      { integrationId },
      { staleTime: 30_000, retry: false }
    ),
    queryClient
  )
  const { isError: isRefused } = tools
  useEffect(() => {
    // The service may have learnt just now that the server takes the credential no more.
    if (isRefused) void invalidateConnectorStates()
  }, [isRefused])
  const preferences = useQuery(connectorPreferencesRead(procedureUtils), queryClient)
  const rows = useMemo(
    () => tools.data && preferences.data && toToolRows(connector, tools.data, preferences.data),
    [connector, tools.data, preferences.data]
  )
  return {
    rows,
    isError: rows === undefined && (tools.isError || preferences.isError),
    // Repeats only what failed, so a read that went well is not made again.
    retry() {
      if (tools.isError) void tools.refetch()
      if (preferences.isError) void preferences.refetch()
    }
  }
}

async function invalidateConnectorStates(): Promise<void> {
  const detail = procedureUtils.integrations.connectorDetail.queryFilter()
  await Promise.all([queryClient.invalidateQueries(detail), invalidateConnectorLists()])
}
