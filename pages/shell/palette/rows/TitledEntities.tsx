/*
 * Finds and draws entities whose full list is already at hand. The page ranks them itself and
 * lists what it finds, while the search hands its caller a verdict and a draw function, so that
 * the caller can weigh several sources before anything is drawn. Both end in the same rows, which
 * differ only in how many are shown and whether one leads to the rest.
 */
import type { ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { HighlightedSearchResultTitle } from "../chats/HighlightedTexts.tsx"
import type { SearchProps } from "../PaletteSource.ts"
import { CmdkList } from "./CmdkList.tsx"
import { displayedEntityRows, type EntityDisplay } from "./displayedEntityRows.ts"
import { CmdkEntityGroup, CmdkEntityRow, CmdkSeeAllItem } from "./EntityRows.tsx"
import { rankEntitiesByTitle, type EntityTitle } from "./rankEntitiesByTitle.ts"

export interface TitledEntity extends EntityTitle {
  readonly id: string
  readonly icon: ReactNode
  readonly onSelect: () => void
}

/** What a source has when the page knows all of it: it is found by its titles. */
export interface TitledEntities {
  /**
   * Also picks the message for the last row, as in see_all_agents, so a new source needs a message
   * of its own.
   */
  readonly source: "agents" | "bots"
  readonly heading: string
  readonly entities: readonly TitledEntity[]
}

interface TitledPageProps extends TitledEntities {
  readonly search: string
}

/** All that a search finds. Without one, everything. */
export function TitledPage({ search, entities, ...group }: TitledPageProps) {
  // Ranking finds nothing for a blank search, so a blank one has to go around it to show
  // everything.
  const found = search.trim() ? rankByTitle(entities, search).items : entities
  return (
    <CmdkList search={search}>
      <TitledRows {...group} search={search} entities={found} display={{ type: "all" }} />
    </CmdkList>
  )
}

interface TitledSearchProps extends TitledPageProps, Pick<SearchProps, "children"> {}

export function TitledSearch({ search, entities, children, ...group }: TitledSearchProps) {
  // A blank search gives no items here: isNamed is false and the rows draw nothing.
  const { items, isScattered } = rankByTitle(entities, search)
  return children({
    isNamed: items.length > 0 && !isScattered,
    // Where only scattered letters match, the rows appear only if the caller takes such matches.
    draw: ({ takesScattered, onSeeAll }) =>
      (!isScattered || takesScattered) && (
        <TitledRows
          {...group}
          search={search}
          entities={items}
          display={{ type: "preview" }}
          onSeeAll={onSeeAll}
        />
      )
  })
}

const rankByTitle = (entities: readonly TitledEntity[], search: string) =>
  rankEntitiesByTitle(entities, search, (entity) => entity)

interface TitledRowsProps extends TitledPageProps {
  readonly display: EntityDisplay
  readonly onSeeAll?: () => void
}

/** So many are drawn at most: a list of thousands would hold up each letter. */
const maxRows = 50

function TitledRows({ source, heading, entities, search, display, onSeeAll }: TitledRowsProps) {
  const t = useTranslations("General.command_k")
  // The preview cuts to 5 and reports more from the sixth on. With "all", 120 entities still end
  // at 50 drawn rows, and no row leads to the others: a narrower search does.
  const { rows, hasMore } = displayedEntityRows(entities, display)
  if (rows.length === 0) return null
  return (
    <CmdkEntityGroup heading={heading}>
      {rows.slice(0, maxRows).map(({ id, title, icon, onSelect }) => (
        <CmdkEntityRow
          key={id}
          source={source}
          id={id}
          icon={icon}
          title={<HighlightedSearchResultTitle search={search.trim()} title={title} />}
          onSelect={onSelect}
        />
      ))}
      {hasMore && onSeeAll && (
        <CmdkSeeAllItem source={source} label={t(`see_all_${source}`)} onSelect={onSeeAll} />
      )}
    </CmdkEntityGroup>
  )
}
