import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { useLocale } from "../../base/i18n/index.ts"
import {
  connectorsRead,
  getConnectorConnectionState,
  getLocalizedConnectorName,
  isConnectorBlocked
} from "../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** One of the user's connectors, as far as tasks have to do with it. */
export interface TaskConnector {
  readonly id: string
  readonly displayName: string
  readonly iconUrl: string | null
  /** What kind it is, such as "github". */
  readonly dbName: string
  /** The template of the store that it was made from. */
  readonly templateRef: string | null
  readonly setupStatus: "ready" | "needs_setup"
}

export interface TaskConnectors {
  /** Undefined while they are on their way, and when they could not be read. */
  readonly connectors: readonly TaskConnector[] | undefined
  /** Null unless they could not be read. */
  readonly retry: (() => void) | null
}

export function useTaskConnectors(): TaskConnectors {
  const locale = useLocale()
  const { data, isError, refetch } = useQuery(connectorsRead(procedureUtils), queryClient)
  const connectors = useMemo(
    () => data?.map((connector) => toTaskConnector(connector, locale)),
    [data, locale]
  )
  return { connectors, retry: isError && !data ? () => void refetch() : null }
}

function toTaskConnector(connector: Connector, locale: string): TaskConnector {
  const isReady =
    getConnectorConnectionState(connector) === "connected" && !isConnectorBlocked(connector)
  return {
    id: connector.id,
    displayName: getLocalizedConnectorName(connector, locale),
    iconUrl: connector.icon_url ?? null,
    dbName: connector.name,
    templateRef: connector.template_ref ?? null,
    setupStatus: isReady ? "ready" : "needs_setup"
  }
}
