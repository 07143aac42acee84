/*
 * Decides what stands in the place of this machine's plugins: nothing, an error with a retry,
 * skeleton rows or the loaded list. Once there is data, one array of plugins feeds the directory
 * of titles, the rows in their kept order and the tracked counts. The position of a switch comes
 * first from changes still on their way and then from the list itself, so a row is told its state
 * and holds none for it.
 */
import { useEffect, useEffectEvent } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { LocalPluginList } from "#shared/records/local-plugins/LocalPlugin.ts"
import {
  IconPuzzlePiece,
  LongSections,
  SivoEmptyStateCard,
  SivoListGroup,
  SivoListHeading,
  SivoListView
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import {
  followPackages,
  useLocalPluginList,
  useLocalPluginsHost,
  localPluginKey,
  toPluginDirectory
} from "../../../../parts/plugins/index.ts"
import { RowSkeletons } from "../../../../service/routes/index.ts"
import { useConnectorRefresh } from "../data/connectorRefresh.ts"
import { useLocalPluginTogglesInFlight } from "../data/useLocalPluginTogglesInFlight.ts"
import { useSwitchLocalPlugin } from "../data/useSwitchLocalPlugin.ts"
import { getShownEnabled } from "../model/getShownEnabled.ts"
import { getPluginCatalogViewedProperties } from "../model/pluginEventProperties.ts"
import { LocalPluginRow } from "./LocalPluginRow.tsx"
import { LocalPluginsLoadError } from "./LocalPluginsLoadError.tsx"
import { LocalPluginWarningsNotice } from "./LocalPluginWarningsNotice.tsx"
import { useKeptOrder } from "./useKeptOrder.ts"

/** The plugins of this machine. Nothing where no host keeps any. */
export function LocalPluginsSection() {
  const t = useTranslations("Plugins.local")
  const host = useLocalPluginsHost()
  const { data, isError } = useLocalPluginList({
    isEnabled: host === "available",
    getNextReadMs: followPackages
  })
  if (host === "unavailable") return null
  // Data is checked before the error, so a list that was read once stays in view when a later read
  // fails. The other way round, one failed read would take the rows away.
  if (data) return <LoadedPlugins list={data} />
  return (
    <section aria-label={t("title")}>
      <SivoListHeading>{t("title")}</SivoListHeading>
      {isError || host === "error" ? (
        <LocalPluginsLoadError />
      ) : (
        <SivoListView skeleton>
          <SivoListGroup separator={false}>
            <RowSkeletons count={4} isFramed hasDescription hasTrailing />
          </SivoListGroup>
        </SivoListView>
      )}
    </section>
  )
}

function LoadedPlugins({ list }: { readonly list: LocalPluginList }) {
  const { plugins, unreadableProjects } = list
  const t = useTranslations("Plugins.local")
  const directory = toPluginDirectory(plugins)
  const togglesInFlight = useLocalPluginTogglesInFlight()
  const switchPlugin = useSwitchLocalPlugin(directory)
  // The order lives as long as this component is mounted; a new mount sorts the rows afresh.
  const rows = useKeptOrder(plugins)
  useConnectorRefresh()
  useTrackViewed(list)
  return (
    <>
      <LocalPluginWarningsNotice projects={unreadableProjects} />
      {plugins.length === 0 && (
        <SivoEmptyStateCard
          icon={IconPuzzlePiece}
          title={t("empty")}
          description={t("empty_description")}
        />
      )}
      <LongSections
        columns={1}
        sections={[{ key: "local", title: t("title"), items: rows }]}
        getKey={localPluginKey}
        renderRow={(plugin) => (
          <LocalPluginRow
            plugin={plugin}
            isOn={getShownEnabled(plugin, togglesInFlight)}
            onSwitch={switchPlugin}
            directory={directory}
          />
        )}
      />
    </>
  )
}

function useTrackViewed({ plugins }: LocalPluginList): void {
  const trackViewed = useEffectEvent(() =>
    track(TrackingEventName.PLUGIN_CATALOG_VIEWED, getPluginCatalogViewedProperties(plugins))
  )
  // The empty dependency list ties this to the mount, not to each new read. LoadedPlugins is
  // mounted only with data, so the event has the counts of a list that has arrived. The effect
  // event may read the plugins without their being a dependency.
  useEffect(() => trackViewed(), [])
}
