import { useQuery } from "@tanstack/react-query"
import {
  IconLayers,
  PageLayout,
  SivoEmptyStateCard,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListGroup
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { appsCatalogRead, useAppsTitle } from "../../parts/web-apps/index.ts"
import { useAppNavigationActions } from "../../service/navigation/index.ts"
import { procedureUtils } from "../../service/query/index.ts"

export const getAppPageHref = (entryId: string): string => `/apps/${encodeURIComponent(entryId)}`

/** The service's web apps that people can open inside of Oska. */
export function AppsPage() {
  const t = useTranslations("QuorvelApps")
  const title = useAppsTitle()
  const { push } = useAppNavigationActions()
  const { data: entries = [] } = useQuery(appsCatalogRead(procedureUtils))
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconLayers}>
        <PageLayout.Header.Title>{title}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        {entries.length === 0 ? (
          <SivoEmptyStateCard title={t("empty")} />
        ) : (
          <SivoListGroup>
            {entries.map(({ id, title: name, description }) => (
              <SivoListItem key={id} onClick={() => push(getAppPageHref(id))}>
                <SivoListItemLeading isFramed>
                  <IconLayers size={20} aria-hidden />
                </SivoListItemLeading>
                <SivoListItemContent direction="column">
                  <SivoListItemLabel>{name}</SivoListItemLabel>
                  <SivoListItemDescription className="truncate">
                    {description}
                  </SivoListItemDescription>
                </SivoListItemContent>
              </SivoListItem>
            ))}
          </SivoListGroup>
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}
