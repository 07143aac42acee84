import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { ConnectorsOverviewView } from "../../../parts/connectors/index.ts"
import { classifyConnector } from "../marketplace/classifyConnector.ts"

type ConnectorTab = "personal" | "shared"

/** Whether a view has the connectors that the user has switched off. */
export type UserBlockedConnectors = "listed" | "hidden"

const TABS_BY_VIEW: Readonly<Record<ConnectorsOverviewView, readonly ConnectorTab[]>> = {
  personal: ["personal"],
  shared: ["shared"],
  all: ["personal", "shared"]
}

export function selectTabConnectors(
  connectors: readonly Connector[],
  view: ConnectorsOverviewView,
  currentUserId: string | null,
  userBlockedConnectors: UserBlockedConnectors
): readonly Connector[] {
  const getTab =
    userBlockedConnectors === "listed" ? getConnectorTabIncludingUserBlocked : getConnectorTab
  return connectors.filter((connector) => {
    const tab = getTab(connector, currentUserId)
    return tab !== null && TABS_BY_VIEW[view].includes(tab)
  })
}

/** What an organization has blocked stays in sight, so that people know whom to ask. */
const getConnectorTabIncludingUserBlocked = classifyConnector

const getConnectorTab = (connector: Connector, userId: string | null): ConnectorTab | null =>
  connector.computedInfo.blockedBy === "user" ? null : classifyConnector(connector, userId)
