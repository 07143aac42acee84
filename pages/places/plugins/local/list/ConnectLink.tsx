/*
 * Renders a button link for a plugin with connectors still to connect, and nothing for one
 * without. The number of such connectors decides both the target and the spoken label. A click
 * also prepares the re-read for the user's return and is counted in telemetry.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { getPluginTitle } from "../../../../parts/plugins/index.ts"
import { AppButtonLink } from "../../../../service/navigation/index.ts"
import { useForgetConnectorRefresh } from "../data/connectorRefresh.ts"
import { getConnectorHref, getConnectorsToConnect } from "../model/localPluginConnections.ts"
import { localPluginHref } from "../model/localPluginHref.ts"
import { getPluginConnectorProperties } from "../model/pluginEventProperties.ts"

/** To the connector that a plugin waits for. With several, the plugin's page lists them. */
export function ConnectLink({ plugin }: { readonly plugin: LocalPlugin }) {
  const t = useTranslations("Plugins.local")
  const forgetConnectorRefresh = useForgetConnectorRefresh()
  // With one connector, others is empty and the link goes straight to it. With three, others holds
  // two, so the label counts 2 + 1 and the link goes to the plugin's page.
  const [first, ...others] = getConnectorsToConnect(plugin)
  if (!first) return null
  const isOne = others.length === 0
  return (
    <AppButtonLink
      href={isOne ? getConnectorHref(first.connectorId) : localPluginHref(plugin)}
      size="sm"
      variant="secondary"
      aria-label={
        isOne
          ? t("connect_one", { connector: first.displayName })
          : t("connect_several", { count: others.length + 1, name: getPluginTitle(plugin) })
      }
      onClick={() => {
        // Without this, coming back within a minute of the last refresh would still show the
        // connector as waiting.
        forgetConnectorRefresh()
        track(TrackingEventName.PLUGIN_CONNECTOR_CLICKED, getPluginConnectorProperties(plugin))
      }}
    >
      {t("connect")}
    </AppButtonLink>
  )
}
