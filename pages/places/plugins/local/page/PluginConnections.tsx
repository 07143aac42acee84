/*
 * Draws a row for each connection that is derived from a plugin and the icon addresses read for
 * its connectors. A connection may have no connector: its row then shows the bare id, says that it
 * is missing and offers no link. Where there is a connector, the status of the connection decides
 * the wording and the weight of the link.
 */
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import {
  SivoListGroup,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing,
  SivoListView
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ConnectorsLexiconIcon } from "../../../../parts/plugins/index.ts"
import { AppButtonLink } from "../../../../service/navigation/index.ts"
import { useForgetConnectorRefresh } from "../data/connectorRefresh.ts"
import { useConnectorIconUrls } from "../data/useConnectorIconUrls.ts"
import {
  getConnectorHref,
  isToConnect,
  localPluginConnections,
  type PluginConnection
} from "../model/localPluginConnections.ts"

/** The outside services that a plugin wants to use. */
export function PluginConnections({ plugin }: { readonly plugin: LocalPlugin }) {
  // `?? []` lets `flatMap` drop a connector without an id: "a", null and "b" give ["a", "b"]. Such
  // a connector still reaches `localPluginConnections`, which gets the whole plugin.
  const names = plugin.connectors.flatMap(({ connectorId }) => connectorId ?? [])
  const iconUrls = useConnectorIconUrls(names)
  return (
    <SivoListView>
      <SivoListGroup>
        {localPluginConnections(plugin, iconUrls).map((connection) => (
          <ConnectionRow key={connection.id} connection={connection} />
        ))}
      </SivoListGroup>
    </SivoListView>
  )
}

function ConnectionRow({ connection }: { readonly connection: PluginConnection }) {
  const t = useTranslations("Plugins.local")
  const forgetConnectorRefresh = useForgetConnectorRefresh()
  const { id, connector } = connection
  // "missing" overrides whatever status the connection has. It is also the end of a message key,
  // so it needs a text under `connection.` just as the real statuses do.
  const status = connector ? connection.status : "missing"
  const iconUrl = connector?.iconUrl
  // An absent or empty icon address falls back to the general icon. The link's label for screen
  // readers names the connector, because the visible word alone would be the same in several rows.
  return (
    <SivoListItem>
      <SivoListItemLeading isFramed>
        {iconUrl ? (
          <img src={iconUrl} alt="" className="size-5 object-contain" />
        ) : (
          <ConnectorsLexiconIcon />
        )}
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>{connector?.displayName ?? id}</SivoListItemLabel>
        <SivoListItemDescription>{t(`connection.${status}`)}</SivoListItemDescription>
      </SivoListItemContent>
      {connector && (
        <SivoListItemTrailing>
          <AppButtonLink
            href={getConnectorHref(connector.name)}
            size="sm"
            variant={isToConnect(connection.status) ? "secondary" : "ghost"}
            aria-label={t(isToConnect(connection.status) ? "connect_one" : "open_connector", {
              connector: connector.displayName
            })}
            onClick={forgetConnectorRefresh}
          >
            {t(isToConnect(connection.status) ? "connect" : "open")}
          </AppButtonLink>
        </SivoListItemTrailing>
      )}
    </SivoListItem>
  )
}
