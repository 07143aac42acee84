/*
 * Lays out a connector's page as header, notice, switch and two tabs: its connections, and the
 * preferences for its tools. It gets everything through the props that ConnectorPage hands to
 * either form, and keeps only the chosen tab itself. The second tab exists only while the
 * connector can be called.
 */
import { useState } from "react"
import {
  PageLayout,
  SivoTabs,
  SivoTabsContent,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorConnectionsSection } from "./connections/ConnectorConnectionsSection.tsx"
import { ConnectorDetailHeader } from "./ConnectorDetailHeader.tsx"
import type { ConnectorScreenProps } from "./ConnectorPage.tsx"
import { ConnectorSwitch } from "./ConnectorSwitch.tsx"
import { SignInNotice } from "./SignInNotice.tsx"
import { ConnectorPreferencesTab } from "./tools/ConnectorPreferencesTab.tsx"

/** The same in tabs, for organizations without the unified page. */
export function ConnectorDetailContent(props: ConnectorScreenProps) {
  const { connector, displayName, connections } = props
  const t = useTranslations("Shared.connectors.detail.tabs")
  // Holds the last choice even while the tools are gone. If the connector stops being callable
  // with "preferences" chosen, the tabs are given "connections" instead, as the value must name a
  // tab that is there; once it can be called again, "preferences" comes back.
  const [tab, setTab] = useState("connections")
  // Its server tells them only to those who are connected.
  const hasTools = connector.computedInfo.canCallConnector
  return (
    <>
      <ConnectorDetailHeader {...props} />
      <PageLayout.Content className="flex flex-col gap-5">
        <SignInNotice connector={connector} />
        <ConnectorSwitch connector={connector} />
        <SivoTabs
          value={hasTools ? tab : "connections"}
          onValueChange={setTab}
          aria-label={displayName}
        >
          <SivoTabsList>
            <SivoTabsTrigger value="connections">{t("connections")}</SivoTabsTrigger>
            {hasTools && <SivoTabsTrigger value="preferences">{t("preferences")}</SivoTabsTrigger>}
          </SivoTabsList>
          <SivoTabsContent value="connections" className="pt-5">
            <ConnectorConnectionsSection
              isTitleHidden
              connector={connector}
              connections={connections}
            />
          </SivoTabsContent>
          <SivoTabsContent value="preferences" className="pt-5">
            <ConnectorPreferencesTab connector={connector} />
          </SivoTabsContent>
        </SivoTabs>
      </PageLayout.Content>
    </>
  )
}
