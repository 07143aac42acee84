/*
 * Draws the top of a connector's page: icon, name, description, main buttons, menu, badges and
 * sharing. Which buttons appear follows from the connector alone, while pressing them calls what
 * the parent has handed in. Both forms of the page use it, so a change here shows in each.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { PageLayout, SivoButton } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import {
  getLocalizedConnectorDescription,
  getConnectorConnectionState,
  isAdminBlockedConnector,
  isConnectorBlocked
} from "../../../parts/connectors/index.ts"
import { ConnectorBadges } from "./header/ConnectorBadges.tsx"
import { useConnectorDetailActions } from "./header/ConnectorDetailActions.tsx"
import { ShareConnectorPopover } from "./header/ShareConnectorPopover.tsx"
import { SivoArrowUp } from "./header/SivoArrowUp.tsx"
import { UnifiedConnectorIcon } from "./header/UnifiedConnectorIcon.tsx"
import type { Connections } from "./useConnections.tsx"

export interface ConnectorDetailHeaderProps {
  readonly connector: Connector
  /**
   * Already in the user's language; the description is localized here.
   */
  readonly displayName: string
  readonly connections: Connections
  readonly onStartChat: () => void
}

export function ConnectorDetailHeader({
  connector,
  displayName,
  connections,
  onStartChat
}: ConnectorDetailHeaderProps) {
  const t = useTranslations("Shared.connectors.detail")
  // A hook that returns finished elements, which are placed in the header below.
  const menuActions = useConnectorDetailActions({ connector, displayName })
  // Being callable is not enough: a blocked connector offers no chat either.
  const isReady = connector.computedInfo.canCallConnector && !isConnectorBlocked(connector)
  // Decides the second button, apart from the first. "connected" shows none, "invalid_credentials"
  // offers to reconnect, and any other state offers to connect. A block by the admin hides it in
  // every state, as connecting would not lift the block.
  const state = getConnectorConnectionState(connector)
  return (
    <PageLayout.Header
      leading={
        <span>
          <UnifiedConnectorIcon connector={connector} title={displayName} size="md" />
        </span>
      }
    >
      <PageLayout.Header.Title className="wrap-anywhere">{displayName}</PageLayout.Header.Title>
      <PageLayout.Header.Description>
        {getLocalizedConnectorDescription(connector, useLocale())}
      </PageLayout.Header.Description>
      <PageLayout.Header.MainActions>
        {isReady && (
          <SivoButton icon={SivoArrowUp} onClick={onStartChat}>
            {t("startChat")}
          </SivoButton>
        )}
        {state !== "connected" && !isAdminBlockedConnector(connector) && (
          <SivoButton
            isLoading={connections.isConnecting}
            onClick={state === "invalid_credentials" ? connections.reconnect : connections.connect}
          >
            {t(state === "invalid_credentials" ? "reconnect" : "connect")}
          </SivoButton>
        )}
      </PageLayout.Header.MainActions>
      {menuActions}
      <div className="mt-2.5 flex min-h-7 flex-wrap items-center gap-x-3 gap-y-1.5">
        <ConnectorBadges connector={connector} />
        <ShareConnectorPopover connector={connector} />
      </div>
    </PageLayout.Header>
  )
}
