/*
 * Keeps the chosen view of the connectors overview in the address. Choosing a tab rewrites the
 * query, useOverviewView reads it back, and the result returns to the tabs as their value. The
 * tabs have no state of their own for this.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { SivoTabs, SivoTabsList, SivoTabsTrigger } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  isConnectorsOverviewView,
  type ConnectorsOverviewView
} from "../../../parts/connectors/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { selectTabConnectors } from "./selectTabConnectors.ts"
import { TabCount } from "./TabCount.tsx"

/**
 * Shared by writing and reading, which must agree on the name.
 */
const VIEW_PARAM = "view"
const views: readonly ConnectorsOverviewView[] = ["all", "personal", "shared"]

export interface OverviewTabsProps {
  readonly view: ConnectorsOverviewView
  /** Undefined while they are unknown. */
  readonly connectors: readonly Connector[] | undefined
  readonly currentUserId: string | null
}

/**
 * Each tab counts its own connectors with the same selection that fills the list. Unknown
 * connectors give an undefined count, while an empty list gives 0.
 */
export function OverviewTabs({ view: shown, connectors, currentUserId }: OverviewTabsProps) {
  const t = useTranslations("Connections.overview")
  const { replace } = useAppNavigationActions()
  return (
    <SivoTabs
      aria-label={t("views")}
      value={shown}
      onValueChange={(view) => replace(`/connections?${VIEW_PARAM}=${view}`)}
    >
      <SivoTabsList>
        {views.map((view) => (
          <SivoTabsTrigger key={view} value={view}>
            {t(`view.${view}`)}
            <TabCount
              count={
                connectors && selectTabConnectors(connectors, view, currentUserId, "listed").length
              }
            />
          </SivoTabsTrigger>
        ))}
      </SivoTabsList>
    </SivoTabs>
  )
}

/** The address names it, so that the way back from a connector leads there again. */
export const useOverviewView = (): ConnectorsOverviewView =>
  useAppNavigationSelector(({ queryString }) => {
    const view = new URLSearchParams(queryString).get(VIEW_PARAM)
    // A missing or unknown name falls back to "all", so an address with view=other still shows a
    // tab.
    return isConnectorsOverviewView(view) ? view : "all"
  })
