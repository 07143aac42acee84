/*
 * Lays out a connector's page as one column: header, notice, switch, connections and, if the
 * connector can be called, the preferences for its tools. It also reports that the page was
 * viewed, which waits for the preferences because the report says whether the connector is on. The
 * switch uses the same query, so both go by the same preferences.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useEffectEvent } from "react"
import { CONNECTOR_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { PageLayout } from "../../../base/design-system/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import {
  connectorPreferencesRead,
  getConnectorConnectionState,
  isAdminBlockedConnector,
  isConnectorEnabledForUser
} from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ConnectorConnectionsSection } from "./connections/ConnectorConnectionsSection.tsx"
import { ConnectorDetailHeader } from "./ConnectorDetailHeader.tsx"
import type { ConnectorScreenProps } from "./ConnectorPage.tsx"
import { ConnectorSwitch } from "./ConnectorSwitch.tsx"
import { SignInNotice } from "./SignInNotice.tsx"
import { ConnectorToolPreferences } from "./tools/ConnectorToolPreferences.tsx"

/** Everything about a connector, one thing below the other. */
export function UnifiedConnectorDetail(props: ConnectorScreenProps) {
  const { connector, connections } = props
  useTrackView(connector)
  return (
    <>
      <ConnectorDetailHeader {...props} />
      <PageLayout.Content className="flex flex-col gap-8">
        <SignInNotice connector={connector} />
        <ConnectorSwitch connector={connector} />
        <ConnectorConnectionsSection connector={connector} connections={connections} />
        {connector.computedInfo.canCallConnector && (
          <ConnectorToolPreferences connector={connector} />
        )}
      </PageLayout.Content>
    </>
  )
}

/** Once for each connector, as soon as it is known whether the user has it on. */
function useTrackView(connector: Connector): void {
  const { data: preferences } = useQuery(connectorPreferencesRead(procedureUtils), queryClient)
  // Stays true when the preferences are read again, so fresh data does not count as another view.
  const isKnown = preferences !== undefined
  // An effect event sees the newest connector and preferences without making the effect depend on
  // them. The empty object only satisfies the types, as nothing is told before the preferences are
  // known.
  const tell = useEffectEvent((connectorId: string) =>
    track(TrackingEventName.CONNECTOR_VIEWED, {
      connector_id: connectorId,
      template_ref: connector.template_ref ?? null,
      is_custom_connector: connector.computedInfo.isCustomConnector,
      connector_visibility: connector.visibility,
      is_on: isConnectorEnabledForUser(connector, preferences ?? {}),
      connection_state: getConnectorConnectionState(connector),
      is_admin_blocked: isAdminBlockedConnector(connector),
      is_try_shown: connector.computedInfo.canCallConnector,
      metadata: CONNECTOR_EVENT_METADATA
    })
  )
  // Runs when the preferences first arrive and when the id changes. Switching the connector on or
  // off changes neither, and sends nothing.
  useEffect(() => {
    if (isKnown) tell(connector.id)
  }, [isKnown, connector.id])
}
