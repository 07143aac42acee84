/*
 * Shows one local plugin, found by its address in the list of all. The outer component chooses
 * between the plugin, an empty state, a load error and a skeleton; the inner view can rely on
 * having a plugin. There the switch position is worked out first, from the plugin and the toggles
 * in flight, and it then decides whether a problem is shown and whether the plugin can be tried.
 * The details are read by a component of their own, so the rest of the page doesn't wait for them.
 */
import type { ReactNode } from "react"
import type { LocalPlugin, LocalPluginAddress } from "#shared/records/local-plugins/LocalPlugin.ts"
import {
  IconAnchor,
  LoadFailure,
  PageLayout,
  SivoAlert,
  SivoBadge,
  SivoBadgeIcon,
  SivoEmptyStateCard,
  SivoSetting,
  SivoSkeleton,
  SivoSwitch,
  SivoTypographyH2
} from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import {
  PluginIcon,
  readPluginIcon,
  getPluginTitle,
  followPackages,
  useLocalPluginList,
  useLocalPluginsHost,
  getPendingPackage,
  isLocalPluginOnInProject,
  localPluginKey,
  toPluginDirectory,
  type PluginDirectory
} from "../../../../parts/plugins/index.ts"
import { codeRoutes } from "../../../../service/navigation/index.ts"
import { PluginPageFrame } from "../../detail/PluginPageFrame.tsx"
import { useConnectorRefresh } from "../data/connectorRefresh.ts"
import { useLocalPluginDetails } from "../data/useLocalPluginDetails.ts"
import { useLocalPluginTogglesInFlight } from "../data/useLocalPluginTogglesInFlight.ts"
import { useSwitchLocalPlugin } from "../data/useSwitchLocalPlugin.ts"
import { LocalPluginsLoadError } from "../list/LocalPluginsLoadError.tsx"
import { LocalPluginUnsupportedNote } from "../list/LocalPluginUnsupportedNote.tsx"
import { useProblemText } from "../list/useProblemText.ts"
import { findLocalPlugin } from "../model/findLocalPlugin.ts"
import { getLocalPluginProblem } from "../model/getLocalPluginProblem.ts"
import { getShownEnabled } from "../model/getShownEnabled.ts"
import { LocalPluginPendingStatus, PendingText } from "../ring/PendingText.tsx"
import { RingFill } from "../ring/RingFill.tsx"
import { PluginConnections } from "./PluginConnections.tsx"
import { PluginDetailRows } from "./PluginDetailRows.tsx"
import { TryButton } from "./TryButton.tsx"
import { useTrackPluginPromptRendered } from "./useTrackPluginPromptRendered.ts"

/** The page of one plugin of this machine, which may have yet to come. */
export function LocalPluginPage({ address }: { readonly address: LocalPluginAddress }) {
  const t = useTranslations("Plugins")
  const host = useLocalPluginsHost()
  // The read is enabled only while the host is "available". Otherwise `data` may stay undefined
  // with no error of its own, which is why the branches below ask `host` as well as `isError`.
  const { data, isError } = useLocalPluginList({
    isEnabled: host === "available",
    getNextReadMs: followPackages
  })
  // Undefined while there is no list yet, and just as falsy when the list lacks the address. The
  // branches below tell the two apart by `data`.
  const plugin = data && findLocalPlugin(data.plugins, address)
  // The order of the cases matters. A plugin that was found wins over an error, so a later read
  // that fails doesn't take away a page that still has its data. A list without the plugin means
  // that it is gone, and an unavailable host gives the same card. Only then does an error count,
  // and the skeleton is left for plain waiting.
  return (
    <PluginPageFrame back={{ href: codeRoutes.plugins(), label: t("title") }}>
      {plugin ? (
        <PluginView plugin={plugin} directory={toPluginDirectory(data.plugins)} />
      ) : (
        <PageLayout.Content>
          {data || host === "unavailable" ? (
            <SivoEmptyStateCard title={t("local.gone")} description={t("local.gone_description")} />
          ) : isError || host === "error" ? (
            <LocalPluginsLoadError />
          ) : (
            <SivoSkeleton className="h-2.5 w-40" />
          )}
        </PageLayout.Content>
      )}
    </PluginPageFrame>
  )
}

interface PluginViewProps {
  readonly plugin: LocalPlugin
  /**
   * Made from the whole list, not just this plugin; both the switch and the problem text are given
   * it.
   */
  readonly directory: PluginDirectory
}

function PluginView({ plugin, directory }: PluginViewProps) {
  const t = useTranslations("Plugins.local")
  // The switch, the problem and the try button go by this value and not by `plugin.enabled`, so
  // that they agree with each other while a toggle is in flight.
  const isOn = getShownEnabled(plugin, useLocalPluginTogglesInFlight())
  const switchPlugin = useSwitchLocalPlugin(directory)
  const pending = getPendingPackage(plugin)
  // A plugin that is shown as off has no problem to tell, so the alert goes away together with the
  // switch.
  const problem = isOn ? getLocalPluginProblem(plugin) : null
  const sayProblem = useProblemText(directory)
  // The shown switch alone isn't enough: the plugin must also count as on in its own project,
  // where `projectId` is null for one of the whole machine.
  const canTry = isOn && isLocalPluginOnInProject(plugin, plugin.projectId)
  const title = getPluginTitle(plugin)
  // Gets `canTry` as an argument instead of being called under a condition, since hooks must run
  // in the same order on each render. The same value shows the button, so the event isn't sent for
  // a page without one.
  useTrackPluginPromptRendered(plugin, canTry, useLocale())
  useConnectorRefresh()
  // A pending package takes the place of the switch's description, even that of a locked plugin.
  // `LocalPluginPendingStatus` is drawn also when nothing is pending: its status region should be
  // there, empty, before its text changes, or screen readers may not announce it.
  return (
    <>
      <PageLayout.Header
        leading={
          <span className="size-4">
            <PluginIcon icon={readPluginIcon(plugin.icon)} size="fill" />
          </span>
        }
      >
        <PageLayout.Header.Title className="wrap-anywhere">{title}</PageLayout.Header.Title>
        <PageLayout.Header.Description className="wrap-anywhere">
          {plugin.description}
        </PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          {canTry && <TryButton plugin={plugin} />}
        </PageLayout.Header.MainActions>
        <SivoBadge className="mt-2.5 max-w-full">
          <SivoBadgeIcon icon={IconAnchor} />
          {plugin.projectId === null ? t("on_machine") : (plugin.directoryPath ?? t("in_project"))}
        </SivoBadge>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-6">
        {problem && <SivoAlert status="warning" title={sayProblem(problem)} />}
        <div>
          <SivoSetting>
            <SivoSetting.Row
              title={t("use_here")}
              description={
                pending ? (
                  <span className="flex items-center gap-1.5">
                    <RingFill pluginKey={localPluginKey(plugin)} pending={pending} />
                    <PendingText pending={pending} />
                  </span>
                ) : (
                  t(plugin.locked ? "locked" : "use_here_description")
                )
              }
            >
              <SivoSwitch
                checked={isOn}
                isDisabled={plugin.locked}
                onCheckedChange={(checked) => switchPlugin(plugin, checked)}
              />
            </SivoSetting.Row>
          </SivoSetting>
          <LocalPluginPendingStatus pending={pending} />
          <LocalPluginUnsupportedNote unsupportedParts={plugin.unsupportedParts} />
        </div>
        {plugin.connectors.length > 0 && (
          <Section title={t("connections")}>
            <PluginConnections plugin={plugin} />
          </Section>
        )}
        <Section title={t("details.title")}>
          <Details plugin={plugin} />
        </Section>
      </PageLayout.Content>
    </>
  )
}

function Details({ plugin }: { readonly plugin: LocalPlugin }) {
  const t = useTranslations("Plugins.local")
  const { data, isError, refetch } = useLocalPluginDetails(plugin)
  // Data comes before the error, so that rows once read stay when a later read fails. The failure
  // with its retry is left for the case that there has never been anything to show.
  if (data) return <PluginDetailRows details={data} />
  if (!isError) return <SivoSkeleton className="h-2.5 w-64 max-w-full" />
  return <LoadFailure text={t("details.not_loaded")} onRetry={() => void refetch()} />
}

/**
 * The title is used twice: as the visible heading and as the label that makes the section a named
 * region for assistive technology.
 */
const Section = ({ title, children }: { readonly title: string; readonly children: ReactNode }) => (
  <section aria-label={title} className="flex flex-col gap-2">
    <SivoTypographyH2 size="lg" weight="semibold">
      {title}
    </SivoTypographyH2>
    {children}
  </section>
)
