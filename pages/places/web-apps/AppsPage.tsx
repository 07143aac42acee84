/*
 * Lists the web apps of the catalog and leads to the page of the one that is clicked. The title
 * and description stand outside of the part that reads the catalog, so they are there while it
 * loads and when it fails.
 */
import { useQuery } from "@tanstack/react-query"
import {
  IconLayers,
  LoadFailure,
  PageLayout,
  SivoEmptyStateCard,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListGroup,
  SivoSkeleton
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { appsCatalogRead, useAppsTitle } from "../../parts/web-apps/index.ts"
import { useAppNavigationActions } from "../../service/navigation/index.ts"
import { procedureUtils } from "../../service/query/index.ts"

/**
 * Encoding keeps the id within one segment of the path: "a/b" becomes "/apps/a%2Fb".
 */
export const getAppPageHref = (entryId: string): string => `/apps/${encodeURIComponent(entryId)}`

/** The service's web apps that people can open inside of Oska. */
export function AppsPage() {
  const t = useTranslations("QuorvelApps")
  const title = useAppsTitle()
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconLayers}>
        <PageLayout.Header.Title>{title}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        <Apps />
      </PageLayout.Content>
    </PageLayout>
  )
}

/**
 * Goes through the states in order: loading, failed, empty, filled. Each return rules one out, so
 * the list at the end has at least one entry.
 */
function Apps() {
  const t = useTranslations("QuorvelApps")
  const { push } = useAppNavigationActions()
  const { data: entries, isError, refetch } = useQuery(appsCatalogRead(procedureUtils))
  if (!entries && !isError) return <SivoSkeleton aria-busy className="h-12 w-full" />
  // Only for a failure with nothing to show: if a later read fails, the entries from before are
  // still there and stay on screen.
  if (!entries) return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
  if (entries.length === 0) return <SivoEmptyStateCard title={t("empty")} />
  return (
    <SivoListGroup>
      {entries.map(({ id, title, description }) => (
        <SivoListItem key={id} onClick={() => push(getAppPageHref(id))}>
          <SivoListItemLeading isFramed>
            <IconLayers size={20} aria-hidden />
          </SivoListItemLeading>
          <SivoListItemContent direction="column">
            <SivoListItemLabel>{title}</SivoListItemLabel>
            <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
          </SivoListItemContent>
        </SivoListItem>
      ))}
    </SivoListGroup>
  )
}
