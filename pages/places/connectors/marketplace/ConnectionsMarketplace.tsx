/*
 * Shows what can be connected, in sections by category, and leads from a chosen template to its
 * connection. Store reads, filters and draws the entries and reports a chosen template, which the
 * page then opens in a detail panel. Adding from there goes through useAddFromStore, which either
 * ends on the connections page or hands over a connector that still needs a sign-in, for which the
 * dialog opens. The same dialog serves for adding one's own server.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import {
  IconPlug,
  LoadFailure,
  LongSections,
  PageLayout,
  PageSearchInput,
  SivoButton,
  SivoEmptyStateCard
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import {
  ConnectorDialog,
  connectorsRead,
  storeIntegrationsRead,
  getConnectorCategories,
  type ConnectorCategory,
  matchesConnectorSearch
} from "../../../parts/connectors/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { AppButtonLink, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { UnifiedConnectionsListSkeleton } from "../ConnectionsLoading.tsx"
import { CategoryFilter } from "../lists/CategoryFilter.tsx"
import { useStatusTexts } from "../lists/useStatusTexts.ts"
import { OverviewRow } from "../overview/OverviewRow.tsx"
import { classifyConnector } from "./classifyConnector.ts"
import { getLocalizedText } from "./getLocalizedText.ts"
import { computePrefillParameters, type MarketplaceSearchParams } from "./marketplaceParameters.ts"
import { buildMarketplaceSections, filterMarketplaceSections } from "./marketplaceSections.ts"
import { SearchFooter } from "./SearchFooter.tsx"
import { StoreConnectorDetailPanel } from "./StoreConnectorDetailPanel.tsx"
import { StoreConnectorRow } from "./StoreConnectorRow.tsx"
import { useAddFromStore } from "./useAddFromStore.ts"

export interface ConnectionsMarketplaceProps {
  /**
   * Values from the address. They are matched against a template only when its panel opens, to
   * fill in its parameters.
   */
  readonly searchParams: MarketplaceSearchParams
}

/** What the user could connect, by category. */
export function ConnectionsMarketplace({ searchParams }: ConnectionsMarketplaceProps) {
  const t = useTranslations("Connections.marketplace")
  const { push } = useAppNavigationActions()
  const [opened, setOpened] = useState<StoreIntegration | null>(null)
  /** What the dialog connects: null adds a server by its address, undefined is no dialog. */
  const [connected, setConnected] = useState<Connector | null>()
  // Both an addition from the store and a connection made in the dialog end here.
  const showConnectors = () => push("/connections")
  const addFromStore = useAddFromStore({
    onAdded: showConnectors,
    // Closes the panel as the dialog opens, so that only one of them is on the page.
    onSignInNeeded(connector) {
      setOpened(null)
      setConnected(connector)
    }
  })
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconPlug}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <AppButtonLink variant="secondary" href="/connections">
            {t("back")}
          </AppButtonLink>
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content>
        <Store onSelect={setOpened} />
        <SearchFooter prompt={t("own_server")}>
          <SivoButton variant="secondary" onClick={() => setConnected(null)}>
            {t("add_own")}
          </SivoButton>
        </SearchFooter>
      </PageLayout.Content>
      {opened && (
        <StoreConnectorDetailPanel
          integration={opened}
          prefilled={computePrefillParameters(opened, searchParams)}
          onConnect={(draft) => addFromStore(opened, draft)}
          onClose={() => setOpened(null)}
        />
      )}
      {connected !== undefined && (
        <ConnectorDialog
          connector={connected}
          onConnected={showConnectors}
          onClose={() => setConnected(undefined)}
        />
      )}
    </PageLayout>
  )
}

interface StoreProps {
  /**
   * Called for templates only. Rows of existing connectors get push instead.
   */
  readonly onSelect: (integration: StoreIntegration) => void
}

function Store({ onSelect }: StoreProps) {
  const t = useTranslations("Connections.marketplace")
  const tCategory = useTranslations("Connections.categories")
  const texts = useStatusTexts()
  const locale = useLocale()
  const { push } = useAppNavigationActions()
  // Null without a session; classifyConnector takes it to tell how a connector stands to this
  // user.
  const currentUserId = useSession()?.session.user.id ?? null
  const [search, setSearch] = useState("")
  // Empty means every category. Like the search, it lasts only as long as Store is mounted.
  const [selected, setSelected] = useState<readonly ConnectorCategory[]>([])
  // The templates decide whether anything is drawn: until they are there, a skeleton or a failure
  // takes the place of the search too. If a later refetch fails, the earlier templates stay.
  const { data: templates, isError, refetch } = useQuery(storeIntegrationsRead(procedureUtils))
  // Starts as an empty list, so the templates need not wait for the connectors and still show if
  // that read fails.
  const { data: connectors = [] } = useQuery(connectorsRead(procedureUtils))
  if (!templates) {
    return isError ? (
      <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
    ) : (
      <UnifiedConnectionsListSkeleton />
    )
  }

  // Existing connectors appear among the templates only if they are featured and also classified
  // as shared for this user.
  const popular = connectors.filter(
    (connector) =>
      connector.computedInfo.isFeaturedConnector &&
      classifyConnector(connector, currentUserId) === "shared"
  )
  // Made from all templates, not just those found, so that a connector's categories do not depend
  // on the search.
  const templatesById = new Map(templates.map((template) => [template.id, template]))
  // Built from the unsearched lists, so the filter offers the same categories while the user
  // types, even if the search leaves entries in just one of them.
  const categories = buildMarketplaceSections(popular, templates, true).map(
    ({ category }) => category
  )
  // The search narrows the entries before the sections are built, and the selected categories are
  // applied to the finished sections. An entry therefore has to pass both, and if no section is
  // left the empty card shows.
  const sections = filterMarketplaceSections(
    buildMarketplaceSections(
      popular.filter((connector) => matchesConnectorSearch(connector, search, locale)),
      templates.filter((template) => matchesTemplateSearch(template, search, locale)),
      true
    ),
    selected,
    (connector) => getConnectorCategories(connector, templatesById)
  )
  // The sections mix two kinds of entries. The key computedInfo tells them apart: an item that has
  // it is drawn as a connector, any other as a template.
  return (
    <>
      <div className="mb-4 flex items-center gap-2">
        <PageSearchInput
          aria-label={t("search")}
          placeholder={t("search")}
          value={search}
          onValueChange={setSearch}
          className="min-w-0 flex-1"
        />
        <CategoryFilter
          categories={categories}
          selected={selected}
          onSelectedChange={setSelected}
        />
      </div>
      {sections.length === 0 && <SivoEmptyStateCard title={t("nothing_found")} />}
      <LongSections
        sections={sections.map(({ category, items }) => ({
          key: category,
          title: tCategory(category),
          items: items as readonly (Connector | StoreIntegration)[]
        }))}
        renderRow={(item) =>
          "computedInfo" in item ? (
            <OverviewRow key={item.id} connector={item} locale={locale} texts={texts} push={push} />
          ) : (
            <StoreConnectorRow
              integration={item}
              name={getLocalizedText(item.name, locale)}
              description={getLocalizedText(item.description, locale)}
              onSelect={onSelect}
            />
          )
        }
      />
    </>
  )
}

/**
 * Looks in the name and the description as shown in the user's language, so a text in another
 * language is not found.
 */
function matchesTemplateSearch(
  { name, description }: StoreIntegration,
  search: string,
  locale: string
): boolean {
  // Spaces around the search and its case do not matter: " Cal " becomes "cal" and finds "Local
  // files". A blank search becomes an empty string, which every text includes, so all templates
  // stay.
  const query = search.trim().toLowerCase()
  return [name, description].some((texts) =>
    getLocalizedText(texts, locale).toLowerCase().includes(query)
  )
}
