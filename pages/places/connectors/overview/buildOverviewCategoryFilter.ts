/*
 * Works out by which categories the connectors overview can be filtered, and applies the chosen
 * ones to a list. The filter is null until both the connectors and the templates are there, and
 * filterByCategory takes that null as no restriction. The map of templates travels inside the
 * filter, so both steps look categories up in the same data.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import {
  getAvailableConnectorCategories,
  getConnectorCategories,
  type ConnectorCategory,
  type TemplatesById
} from "../../../parts/connectors/index.ts"
import { selectTabConnectors, type UserBlockedConnectors } from "./selectTabConnectors.ts"

type ConnectorList =
  | { readonly status: "pending" }
  | { readonly status: "ready"; readonly connectors: readonly Connector[] }

interface OverviewCategoryFilter {
  readonly availableCategories: readonly ConnectorCategory[]
  readonly categoryFilter: {
    readonly selected: readonly ConnectorCategory[]
    readonly templatesById: TemplatesById
  }
}

const INACTIVE = null

interface OverviewCategoryFilterInput {
  readonly list: ConnectorList
  /** Undefined until they are loaded. */
  readonly templates: readonly StoreIntegration[] | undefined
  readonly selected: readonly ConnectorCategory[]
  readonly currentUserId: string | null
  readonly userBlockedConnectors: UserBlockedConnectors
}

/** The categories that can be chosen, and those of the chosen ones that still exist. */
export function buildOverviewCategoryFilter({
  list,
  templates,
  selected,
  currentUserId,
  userBlockedConnectors
}: OverviewCategoryFilterInput): OverviewCategoryFilter | typeof INACTIVE {
  if (list.status !== "ready" || !templates) return INACTIVE
  const templatesById = new Map(templates.map((template) => [template.id, template]))
  // Looks at both tabs together, so the categories on offer do not change with the tab that is
  // open.
  const availableCategories = getAvailableConnectorCategories(
    selectTabConnectors(list.connectors, "all", currentUserId, userBlockedConnectors),
    templatesById
  )
  // A chosen category that no connector has any more must not go on filtering, as it would hide
  // connectors for a choice that is not on offer.
  return {
    availableCategories,
    categoryFilter: {
      selected: selected.filter((category) => availableCategories.includes(category)),
      templatesById
    }
  }
}

export function filterByCategory(
  connectors: readonly Connector[],
  filter: OverviewCategoryFilter | typeof INACTIVE
): readonly Connector[] {
  // Without this check an empty choice would match no connector and empty the list.
  if (!filter || filter.categoryFilter.selected.length === 0) return connectors
  const { selected, templatesById } = filter.categoryFilter
  // One category in common is enough: a connector under business and data stays when only data is
  // chosen.
  return connectors.filter((connector) =>
    getConnectorCategories(connector, templatesById).some((category) => selected.includes(category))
  )
}
