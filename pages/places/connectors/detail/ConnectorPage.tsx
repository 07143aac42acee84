/*
 * Reads one connector by name and decides what stands on its page: a placeholder, an error with a
 * retry, or the Screen it was given. Once the connector is there, an inner component sets up its
 * connections, chat and check, and passes them to the Screen. The two forms of the page thus share
 * all behaviour and differ only in layout.
 */
import { useQuery } from "@tanstack/react-query"
import type { ComponentType } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { PageLayout } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { connectorRead, getLocalizedConnectorName } from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  PathStep,
  RouteErrorScreen,
  throwIfRouteReadRefused
} from "../../../service/routes/index.ts"
import { ConnectorLoading } from "./ConnectorLoading.tsx"
import { useStartConnectorChat } from "./header/useStartConnectorChat.ts"
import { useConnectionCheck } from "./useConnectionCheck.ts"
import { useConnections, type Connections } from "./useConnections.tsx"

/** What both forms of the page show. */
export interface ConnectorScreenProps {
  readonly connector: Connector
  readonly displayName: string
  /**
   * Made once for the page, so that the header and the list of connections work on the same state.
   */
  readonly connections: Connections
  readonly onStartChat: () => void
}

interface ConnectorPageProps {
  readonly connectorName: string
  readonly Screen: ComponentType<ConnectorScreenProps>
}

/** The page around a connector, which may have yet to come. */
export function ConnectorPage({ connectorName, Screen }: ConnectorPageProps) {
  const t = useTranslations("Shared.connectors.detail")
  const read = connectorRead(procedureUtils, connectorName)
  const { data: connector, isError, isFetching, refetch } = useQuery(read, queryClient)
  // The order matters. A connector from an earlier read stays on the page even if reading it again
  // fails; only without one does an error count.
  if (!connector && !isError) return <ConnectorLoading />
  // A refused read leaves by throwing. Other errors go on to the screen below, where the user can
  // try again.
  if (!connector) throwIfRouteReadRefused(queryClient, read.queryKey)
  return (
    <PageLayout className="h-full">
      <PageLayout.TopBar>
        <PathStep href="/connections" label={t("back")} />
      </PageLayout.TopBar>
      {connector ? (
        <ConnectorView connector={connector} Screen={Screen} />
      ) : (
        <PageLayout.Content>
          <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
        </PageLayout.Content>
      )}
    </PageLayout>
  )
}

/**
 * A component of its own because its hooks need a connector, and hooks cannot be called only
 * sometimes. The dialog is drawn beside the Screen, so no form has to remember it.
 */
function ConnectorView({
  connector,
  Screen
}: Pick<ConnectorPageProps, "Screen"> & { readonly connector: Connector }) {
  const displayName = getLocalizedConnectorName(connector, useLocale())
  const connections = useConnections(connector, displayName)
  const startChat = useStartConnectorChat(connector)
  useConnectionCheck(connector)
  return (
    <>
      <Screen
        connector={connector}
        displayName={displayName}
        connections={connections}
        onStartChat={() => startChat()}
      />
      {connections.dialog}
    </>
  )
}
