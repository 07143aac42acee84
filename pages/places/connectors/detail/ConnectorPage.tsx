import { useQuery } from "@tanstack/react-query"
import type { ComponentType } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  IconArrowLeft,
  PageLayout,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { connectorRead, getLocalizedConnectorName } from "../../../parts/connectors/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { throwIfRouteReadRefused } from "../../../service/routes/index.ts"
import { ConnectorLoading } from "./ConnectorLoading.tsx"
import { useStartConnectorChat } from "./header/useStartConnectorChat.ts"
import { useConnectionCheck } from "./useConnectionCheck.ts"
import { useConnections, type Connections } from "./useConnections.tsx"

/** What both forms of the page show. */
export interface ConnectorScreenProps {
  readonly connector: Connector
  readonly displayName: string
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
  const { data: connector, isError, refetch } = useQuery(read, queryClient)
  if (!connector && !isError) return <ConnectorLoading />
  if (!connector) throwIfRouteReadRefused(queryClient, read.queryKey)
  return (
    <PageLayout className="h-full">
      <PageLayout.TopBar>
        <AppButtonLink href="/connections" size="sm" variant="ghost" icon={IconArrowLeft}>
          {t("back")}
        </AppButtonLink>
      </PageLayout.TopBar>
      {connector ? (
        <ConnectorView connector={connector} Screen={Screen} />
      ) : (
        <PageLayout.Content>
          <SivoEmptyStateCard title={t("loadFailed")}>
            <SivoEmptyStateCardAction onClick={() => void refetch()}>
              {t("tryAgain")}
            </SivoEmptyStateCardAction>
          </SivoEmptyStateCard>
        </PageLayout.Content>
      )}
    </PageLayout>
  )
}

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
