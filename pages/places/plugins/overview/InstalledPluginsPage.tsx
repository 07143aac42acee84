/*
 * Shows the plugins of the user, read through the shared query client, with a search over them.
 * The page chooses between list, failure and skeleton, while the upload button and the upload
 * failures stand outside that choice and are there in each case. The list component holds the
 * search text, narrows and sorts the plugins by it, and then deals them out to the sections.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import type { Plugin } from "#shared/service/plugins.ts"
import {
  IconPuzzlePiece,
  LoadFailure,
  LongSections,
  PageLayout,
  PageSearchInput,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { PluginsListSkeleton } from "../PluginsListSkeleton.tsx"
import { pluginsListRead } from "../reads.ts"
import { PluginUploadButton } from "../upload/PluginUploadButton.tsx"
import { PluginUploadFailures } from "../upload/PluginUploadFailures.tsx"
import { getPluginGroup, PLUGIN_GROUPS, searchPlugins } from "./groupPlugins.ts"
import { PluginRow } from "./PluginRow.tsx"

/** The plugins that the assistant can use for the user. */
export function InstalledPluginsPage() {
  const t = useTranslations("Plugins")
  // The client is passed by hand, so this query doesn't depend on a provider above it in the tree.
  const { data, isError, refetch } = useQuery(pluginsListRead(procedureUtils), queryClient)
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconPuzzlePiece}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <PluginUploadButton />
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content>
        <PluginUploadFailures />
        {data ? (
          <PluginList plugins={data.plugins} />
        ) : isError ? (
          <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
        ) : (
          <PluginsListSkeleton />
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}

function PluginList({ plugins }: { readonly plugins: readonly Plugin[] }) {
  const t = useTranslations("Plugins")
  const { user } = useAuthenticatedSession().session
  const { push } = useAppNavigationActions()
  const [search, setSearch] = useState("")
  // Sorting comes before grouping: `Map.groupBy` keeps the order of what it is given, so each
  // group stays sorted by title. A blank search finds all plugins, as every text includes the
  // empty string.
  const found = searchPlugins(plugins, search, useLocale())
  const groups = Map.groupBy(found, (plugin) => getPluginGroup(plugin, user.id))
  // Must stay below the hooks, or their number would change once the first plugin arrives. This is
  // the case of no plugins at all; a search without a match keeps its input and offers to clear
  // it.
  if (plugins.length === 0) {
    return (
      <SivoEmptyStateCard
        icon={IconPuzzlePiece}
        title={t("empty")}
        description={t("empty_description")}
      />
    )
  }
  // The sections follow `PLUGIN_GROUPS` and not the map, whose keys come in the order in which
  // they were first met. A group that nobody is in gets an empty list.
  return (
    <>
      <PageSearchInput
        aria-label={t("search")}
        placeholder={t("search")}
        value={search}
        onValueChange={setSearch}
        className="mb-4"
      />
      {found.length === 0 && (
        <SivoEmptyStateCard title={t("nothing_found")}>
          <SivoEmptyStateCardAction onClick={() => setSearch("")}>
            {t("clear")}
          </SivoEmptyStateCardAction>
        </SivoEmptyStateCard>
      )}
      <LongSections
        sections={PLUGIN_GROUPS.map((key) => ({
          key,
          title: t(`groups.${key}`),
          items: groups.get(key) ?? []
        }))}
        renderRow={(plugin) => <PluginRow plugin={plugin} push={push} />}
      />
    </>
  )
}
