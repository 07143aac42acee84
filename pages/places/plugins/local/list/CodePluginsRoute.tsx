/*
 * Shows the page of local plugins, with the same header whether or not a host is there. Only the
 * content depends on the host: an empty state when it is unavailable, otherwise the section with
 * the plugins.
 */
import {
  IconPuzzlePiece,
  PageLayout,
  SivoEmptyStateCard
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useLocalPluginsHost } from "../../../../parts/plugins/index.ts"
import { LocalPluginsSection } from "./LocalPluginsSection.tsx"

/** What coding sessions on this machine can use besides, for all of it or in one project. */
export function CodePluginsRoute() {
  const t = useTranslations("Plugins")
  // Only "unavailable" is singled out. In every other state the section is mounted, so a host that
  // isn't known yet doesn't flash the empty state.
  const host = useLocalPluginsHost()
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconPuzzlePiece}>
        <PageLayout.Header.Title>{t("local.menu")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("local.description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        {host === "unavailable" ? (
          <SivoEmptyStateCard
            icon={IconPuzzlePiece}
            title={t("local.no_host")}
            description={t("local.no_host_description")}
          />
        ) : (
          <LocalPluginsSection />
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}
