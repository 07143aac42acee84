/*
 * Draws a search field above sections of rows and lets the keyboard choose a row while the focus
 * stays in the field. The query, the expanded sections and the last choice are the state;
 * sections, selectable keys and the active key are worked out anew from them on each render. The
 * active key becomes an element id, which the field announces as its active descendant and which
 * Enter looks up and clicks. Expanding a section goes from the row up to the page, which changes
 * the state, and back down as a longer list.
 */
import { Fragment, useEffect, useId, useRef, useState, type KeyboardEvent } from "react"
import { flushSync } from "react-dom"
import { IconGlobe, SivoInput, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { centeredColumn } from "../bar/centeredColumn.ts"
import type { PanelDockMenu } from "../bar/PanelDockMenu.ts"
import { PanelTabFrame } from "../bar/PanelTabFrame.tsx"
import { slideHeight } from "../bar/slideHeight.ts"
import { addressOf } from "./addressOf.ts"
import {
  buildNewTabSections,
  isSelectable,
  moveActiveKey,
  type NewTabOffer,
  type NewTabSection
} from "./buildNewTabSections.ts"
import { CollectionHeader } from "./CollectionHeader.tsx"
import { countHistory, firstCollectionRowKey, menuSectionId } from "./newTabRows.ts"
import { ItemRow, MoreRow } from "./NewTabRowViews.tsx"

export interface PanelNewTabContentProps {
  readonly collections: readonly PanelDockMenu[]
  readonly offers: readonly NewTabOffer[]
  /** The collection to scroll to. */
  readonly focus: { readonly menuId: string } | null
  /** Null where no web addresses are offered. */
  readonly onOpenAddress: ((address: string) => void) | null
  readonly onClose: () => void
}

const column = centeredColumn("576px", "0px")

export function PanelNewTabContent({
  collections,
  offers,
  focus,
  onOpenAddress,
  onClose
}: PanelNewTabContentProps) {
  const t = useTranslations("Panels")
  const baseId = useId()
  const list = useRef<HTMLDivElement>(null)
  const [query, setQuery] = useState("")
  const [expanded, setExpanded] = useState<ReadonlySet<string>>(new Set())
  // A choice holds for the search under which it was made.
  const [choice, setChoice] = useState<{ readonly key: string; readonly query: string } | null>(
    null
  )
  const address = onOpenAddress && addressOf(query)
  // The address goes in front of what the search found, so its key comes first below and Enter
  // opens it unless another row was chosen.
  const sections = withAddress(buildNewTabSections(offers, query, expanded), address, {
    title: t("open_address", { address: address ?? "" }),
    onSelect: () => address && onOpenAddress?.(address)
  })
  // Same filter and order as in moveActiveKey, so the default choice and the arrow keys agree on
  // which rows count.
  const keys = sections.flatMap(({ rows }) => rows.filter(isSelectable).map(({ key }) => key))
  const asked = focus && firstCollectionRowKey(collections, focus.menuId)
  // Without a search nothing is active unless a collection was asked for, so Enter does nothing.
  // With one, the first selectable row is active at once.
  const unchosen = query.trim() === "" ? asked : (keys[0] ?? null)
  // A choice made under "no" is ignored once the query is "not", and also when its row has left
  // the list. It is not erased: going back to "no" makes it count again.
  const isChoiceThere = choice?.query === query && keys.includes(choice.key)
  const activeKey = isChoiceThere ? choice.key : unchosen
  // The prefix from useId keeps the ids of two such pages in one document apart, as their row keys
  // can be equal.
  const optionId = (key: string): string => baseId + key
  const activeId = activeKey === null ? undefined : optionId(activeKey)
  useShownCollection(list, focus)
  // Runs for explicit choices only; a default active row does not move the page. Waiting for the
  // effect means that rows revealed by an expansion are already in the document.
  useEffect(() => {
    if (choice) document.getElementById(baseId + choice.key)?.scrollIntoView({ block: "nearest" })
  }, [baseId, choice])

  const pressKey = (event: KeyboardEvent): void => {
    // During composition, Enter and the arrows belong to the input method, which uses them to pick
    // characters.
    if (event.nativeEvent.isComposing) return
    const { key, altKey, metaKey, ctrlKey } = event
    const step = key === "ArrowDown" ? 1 : key === "ArrowUp" ? -1 : null
    if (key === "Escape") {
      event.preventDefault()
      // The first Escape empties a search, the next one closes the page.
      if (query === "") onClose()
      else setQuery("")
    } else if (step && !altKey && !metaKey && !ctrlKey) {
      // Keeps the caret of the field in place while the active row moves.
      event.preventDefault()
      const next = moveActiveKey(sections, activeKey, step)
      // Stored with the current query, since a choice without its query could not be told from a
      // stale one.
      if (next !== null) setChoice({ key: next, query })
    } else if (key === "Enter" && activeId !== undefined) {
      event.preventDefault()
      // A real click takes the same path as the mouse, so the row that stands for hidden ones
      // expands its section here too.
      document.getElementById(activeId)?.click()
    }
  }

  return (
    <PanelTabFrame>
      <div className="px-4">
        <div {...column} className="flex flex-col gap-4 py-4">
          <SivoInput
            data-panel-focus=""
            type="search"
            dir="auto"
            role="combobox"
            aria-expanded
            aria-controls={baseId}
            aria-activedescendant={activeId}
            aria-label={t(onOpenAddress ? "search" : "search_only")}
            placeholder={t(onOpenAddress ? "search" : "search_only")}
            value={query}
            onChange={(event) => setQuery(event.target.value)}
            onKeyDown={pressKey}
          />
          <div
            ref={list}
            id={baseId}
            role="listbox"
            aria-label={t("new_tab")}
            className="flex flex-col gap-4"
          >
            {sections.map((section) => (
              <Section
                key={section.id}
                section={section}
                collection={collections.find(({ id }) => menuSectionId(id) === section.id)}
                activeKey={activeKey}
                optionId={optionId}
                onExpand={(firstHidden) => {
                  // A new Set is needed: React skips the render when the state is the same object.
                  setExpanded(new Set([...expanded, section.id]))
                  // The row that was clicked disappears, so the choice moves to the first one it
                  // hid. If none of the hidden rows can be chosen, the key is not among the
                  // selectable ones and the default applies.
                  setChoice({ key: firstHidden, query })
                }}
              />
            ))}
          </div>
          {sections.length === 0 && (
            <SivoTypographyP size="sm" variant="muted" className="px-2">
              {t("nothing_found")}
            </SivoTypographyP>
          )}
        </div>
      </div>
    </PanelTabFrame>
  )
}

interface SectionProps {
  readonly section: NewTabSection
  /**
   * Undefined for sections that stand for no collection, such as the address or the search
   * results; they show no history.
   */
  readonly collection: PanelDockMenu | undefined
  readonly activeKey: string | null
  readonly optionId: (key: string) => string
  readonly onExpand: (firstHidden: string) => void
}

function Section({ section, collection, activeKey, optionId, onExpand }: SectionProps) {
  const t = useTranslations("Panels")
  const rows = useRef<HTMLDivElement>(null)
  // The old height has to be read before the state changes, as the element is measured in place.
  const expand = (firstHidden: string): void => {
    const before = rows.current?.offsetHeight ?? 0
    // Renders synchronously, so the added rows are in the document when slideHeight runs on the
    // next line. With an ordinary update it would still meet the old rows.
    flushSync(() => onExpand(firstHidden))
    if (rows.current) slideHeight(rows.current, before)
  }
  return (
    <div role="group" aria-label={section.label || undefined} data-section={section.id}>
      {section.label && (
        <CollectionHeader label={section.label}>
          {collection && <History collection={collection} />}
        </CollectionHeader>
      )}
      <div ref={rows} role="presentation">
        {section.rows.map((row) => {
          // This id has to match what the field announces and what Enter looks up.
          const shared = { id: optionId(row.key), isActive: row.key === activeKey }
          return (
            <Fragment key={row.key}>
              {row.type === "item" ? (
                <ItemRow {...shared} row={row} />
              ) : (
                <MoreRow {...shared} onClick={() => expand(row.firstHidden)}>
                  {t("show_rest", { count: row.count })}
                </MoreRow>
              )}
            </Fragment>
          )
        })}
      </div>
    </div>
  )
}

/** How the finished things of a collection ended. */
function History({ collection }: { readonly collection: PanelDockMenu }) {
  const t = useTranslations("Panels")
  const format = useFormatter()
  const counts = countHistory(collection.items).map(({ status, count }) =>
    status === null ? t("finished", { count }) : t("ended_as", { count, status })
  )
  return <span className="text-ui-xs text-subtle">{format.list(counts, { type: "unit" })}</span>
}

function withAddress(
  sections: readonly NewTabSection[],
  address: string | null,
  row: { readonly title: string; readonly onSelect: () => void }
): readonly NewTabSection[] {
  if (address === null) return sections
  const icon = <IconGlobe size={16} />
  return [
    { id: "address", label: "", rows: [{ type: "item", key: "address", icon, ...row }] },
    ...sections
  ]
}

/** Scrolls to the collection that the page was opened for. */
function useShownCollection(
  list: { readonly current: HTMLElement | null },
  focus: PanelNewTabContentProps["focus"]
): void {
  // Depends on the focus object, not on its menuId: a new object with the same id scrolls again.
  useEffect(() => {
    if (!focus) return
    // Section ids contain a colon, and a menu id may hold quotes or backslashes that would break
    // the selector.
    const id = CSS.escape(menuSectionId(focus.menuId))
    list.current
      ?.querySelector(`[data-section="${id}"]`)
      ?.scrollIntoView({ behavior: "smooth", block: "start" })
  }, [list, focus])
}
