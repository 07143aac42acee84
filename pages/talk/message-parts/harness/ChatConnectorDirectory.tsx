/*
 * Loads the connectors for the chat and offers them through a context, as a map from connector
 * name to localized name and icon. Until there is data the map is empty; outside the provider the
 * hook gives undefined.
 */
import { useQuery } from "@tanstack/react-query"
import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { getLocalizedConnectorName } from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { ConnectorDirectory } from "./nameConnectors.ts"

interface LocalizedDirectory {
  readonly directory: ConnectorDirectory
  /** Of its names. */
  readonly locale: string
}

const ConnectorDirectoryContext = createContext<LocalizedDirectory | undefined>(undefined)

/** Around a conversation: what stands in it can call connectors by the names that the user knows. */
export function ChatConnectorDirectory({ children }: { readonly children: ReactNode }) {
  const locale = useLocale()
  const { data } = useQuery(
    procedureUtils.integrations.listForChat.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  // Context readers redraw whenever the value is a new object, so it is made again only for new
  // data or another locale.
  const directory = useMemo(
    () => ({ directory: toConnectorDirectory(data?.items ?? [], locale), locale }),
    [data, locale]
  )
  return <ConnectorDirectoryContext value={directory}>{children}</ConnectorDirectoryContext>
}

export const useConnectorDirectory = () => useContext(ConnectorDirectoryContext)

/**
 * If two connectors share a name, the later one wins, as a Map keeps the last entry for a key.
 */
const toConnectorDirectory = (
  connectors: readonly Connector[],
  locale: string
): ConnectorDirectory =>
  new Map(
    connectors.map((connector) => [
      connector.name,
      {
        displayName: getLocalizedConnectorName(connector, locale),
        iconUrl: connector.icon_url ?? undefined
      }
    ])
  )
