import type { ReactNode } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { LongSections, type LongSection } from "../../../base/design-system/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { filterUnifiedConnectors, type ConnectorSortKey } from "../../../parts/connectors/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useStatusTexts } from "../lists/useStatusTexts.ts"
import { getSortedConnectors } from "./getSortedConnectors.ts"
import { OverviewRow } from "./OverviewRow.tsx"

/** Puts connectors, which are in their order already, under headings. */
export type ToSections = (connectors: readonly Connector[]) => readonly LongSection<Connector>[]

export interface ConnectorListProps {
  /** All that the service knows. */
  readonly connectors: readonly Connector[]
  /** Those among which the search looks. */
  readonly shown: ReadonlySet<Connector>
  readonly search: string
  readonly sortKey: ConnectorSortKey
  readonly toSections: ToSections
  /** Stands there when nothing is found. */
  readonly fallback: ReactNode
}

/** The rows of the connectors that a search finds. */
export function ConnectorList({
  connectors,
  shown,
  search,
  sortKey,
  toSections,
  fallback
}: ConnectorListProps) {
  const locale = useLocale()
  const texts = useStatusTexts()
  const { push } = useAppNavigationActions()
  const sorted = getSortedConnectors(connectors, sortKey, locale).filter((one) => shown.has(one))
  const found = filterUnifiedConnectors(sorted, search, locale)
  if (found.length === 0) return fallback
  return (
    <LongSections
      sections={toSections(found)}
      renderRow={(connector) => (
        <OverviewRow connector={connector} locale={locale} texts={texts} push={push} />
      )}
    />
  )
}
