/*
 * Loads the user's connectors and shows them with tabs, a category filter, a search and a sort
 * menu. The tab comes from the address, while search, sorting and categories are local state and
 * are gone after unmounting. The connectors are narrowed first by tab and then by category;
 * ConnectorList gets the result as a set, sorts, searches, and has toSections put headings over
 * what is left. Callers therefore differ only in the sections they make.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import {
  IconPlug,
  LoadFailure,
  PageSearchInput,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  connectorsRead,
  storeIntegrationsRead,
  ConnectorSortKey,
  type ConnectorCategory
} from "../../../parts/connectors/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { UnifiedConnectionsListSkeleton } from "../ConnectionsLoading.tsx"
import { CategoryFilter } from "../lists/CategoryFilter.tsx"
import { buildOverviewCategoryFilter, filterByCategory } from "./buildOverviewCategoryFilter.ts"
import { ConnectorList, type ToSections } from "./ConnectorList.tsx"
import { OverviewTabs, useOverviewView } from "./OverviewTabs.tsx"
import { selectTabConnectors } from "./selectTabConnectors.ts"

export interface ConnectorsOverviewProps {
  readonly toSections: ToSections
}

/** The user's connectors, to be searched and filtered. */
export function ConnectorsOverview({ toSections }: ConnectorsOverviewProps) {
  const t = useTranslations("Connections.overview")
  // Null without a session, which the functions below take as no known user.
  const currentUserId = useSession()?.session.user.id ?? null
  const view = useOverviewView()
  const [search, setSearch] = useState("")
  const [sortKey, setSortKey] = useState<ConnectorSortKey>(ConnectorSortKey.name)
  const [selected, setSelected] = useState<readonly ConnectorCategory[]>([])
  const { data: connectors, isError, refetch } = useQuery(connectorsRead(procedureUtils))
  // Neither the loading nor a failure of the templates holds up the page; until they arrive, the
  // filter is built with undefined.
  const { data: templates } = useQuery(storeIntegrationsRead(procedureUtils))

  // Can come out empty, in which case no category control is shown. The control displays the
  // selection that this result carries, not the raw state.
  const filter = buildOverviewCategoryFilter({
    list: connectors ? { status: "ready", connectors } : { status: "pending" },
    templates,
    selected,
    currentUserId,
    userBlockedConnectors: "listed"
  })
  // Takes "listed" as the tabs do for their counts, so that the number on a tab and the connectors
  // behind it agree. It is also what tells an empty tab from a search without results further
  // down.
  const inView = selectTabConnectors(connectors ?? [], view, currentUserId, "listed")

  // Asks for data before errors: when a later refetch fails, the connectors that were loaded
  // before stay on screen. The failure shows only if there are none to show.
  if (!connectors) {
    return isError ? (
      <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
    ) : (
      <UnifiedConnectionsListSkeleton />
    )
  }
  // The set for shown works by identity, so it has to hold the very objects that are in
  // connectors; copies would not be found in the list.
  return (
    <>
      <PageSearchInput
        aria-label={t("search")}
        placeholder={t("search")}
        value={search}
        onValueChange={setSearch}
      />
      <div className="mt-3 mb-4 flex flex-wrap items-center gap-x-2 gap-y-1">
        <OverviewTabs view={view} connectors={connectors} currentUserId={currentUserId} />
        <div className="ms-auto flex items-center gap-1">
          {filter && (
            <CategoryFilter
              categories={filter.availableCategories}
              selected={filter.categoryFilter.selected}
              onSelectedChange={setSelected}
            />
          )}
          <SortMenu sortKey={sortKey} onSortKeyChange={setSortKey} />
        </div>
      </div>
      <ConnectorList
        connectors={connectors}
        shown={new Set(filterByCategory(inView, filter))}
        search={search}
        sortKey={sortKey}
        toSections={toSections}
        fallback={
          inView.length > 0 ? (
            <SivoEmptyStateCard
              title={t("nothing_found")}
              description={t("nothing_found_description")}
            >
              <SivoEmptyStateCardAction
                onClick={() => {
                  // Both have to go, since either can be what hides everything. The tab stays, and
                  // because it has connectors, some can show again.
                  setSearch("")
                  setSelected([])
                }}
              >
                {t("clear")}
              </SivoEmptyStateCardAction>
            </SivoEmptyStateCard>
          ) : (
            <SivoEmptyStateCard
              icon={IconPlug}
              title={t("empty")}
              description={t("empty_description")}
            />
          )
        }
      />
    </>
  )
}

interface SortMenuProps {
  readonly sortKey: ConnectorSortKey
  readonly onSortKeyChange: (sortKey: ConnectorSortKey) => void
}

/**
 * Holds no state: the chosen key comes from above and goes back through onSortKeyChange. The
 * button shows just the key's text, so its label for screen readers adds what the text is about.
 */
function SortMenu({ sortKey, onSortKeyChange }: SortMenuProps) {
  const t = useTranslations("Connections.overview")
  // The menu has the keys in the order in which ConnectorSortKey lists them. A new key appears by
  // itself, but needs a text under sort_by.
  const keys = Object.values(ConnectorSortKey)
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" aria-label={`${t("sort")}: ${t(`sort_by.${sortKey}`)}`}>
          {t(`sort_by.${sortKey}`)}
          <SivoDropdownMenuTriggerChevronIcon />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        <SivoDropdownMenuRadioGroup value={sortKey}>
          {keys.map((key) => (
            <SivoDropdownMenuRadioItem key={key} value={key} onSelect={() => onSortKeyChange(key)}>
              {t(`sort_by.${key}`)}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
