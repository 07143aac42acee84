/*
 * Draws the found settings as a listbox, or a status line when there are none. The results and the
 * highlighted position belong to the caller; the list reports a position when the mouse moves over
 * an entry or clicks it. When the highlight changes, its entry is scrolled into view.
 */
import { Fragment, useEffect } from "react"
import { IconChevronRightSm, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SettingsSearchEntry } from "./searchSettings.ts"

export interface SettingsSearchResultsProps {
  readonly id: string
  readonly query: string
  readonly results: readonly SettingsSearchEntry[]
  /**
   * Counts from 0 within `results`; a position outside them leaves no entry selected.
   */
  readonly highlighted: number
  readonly onHighlight: (position: number) => void
  readonly onSelect: (position: number) => void
}

/** The settings that were found. The keyboard stays in the search field. */
export function SettingsSearchResults({
  id,
  query,
  results,
  highlighted,
  onHighlight,
  onSelect
}: SettingsSearchResultsProps) {
  const t = useTranslations("settings.search")
  useEffect(() => {
    // "nearest" does not scroll for an entry that is already in view. Without results no element
    // has the id, and nothing happens.
    document.getElementById(optionId(id, highlighted))?.scrollIntoView({ block: "nearest" })
  }, [id, highlighted])
  // Stands behind the effect because hooks have to run on each render, with or without results.
  if (results.length === 0) {
    return (
      <SivoTypographyP role="status" variant="muted" className="px-7 pt-5 pe-14 wrap-anywhere">
        {t("empty", { query: query.trim() })}
      </SivoTypographyP>
    )
  }
  return (
    <div id={id} role="listbox" aria-label={t("results")} className="scroll-py-4 p-4 pe-12">
      {results.map((entry, position) => {
        // Also keeps `onHighlight` from being called again for each mouse move within the
        // highlighted entry.
        const isHighlighted = position === highlighted
        return (
          // The field has the keys.
          <div
            key={entry.id}
            id={optionId(id, position)}
            role="option"
            tabIndex={-1}
            aria-selected={isHighlighted}
            className="rounded-control px-3 py-1.75 text-ui-sm aria-selected:bg-state-brand"
            onMouseMove={() => isHighlighted || onHighlight(position)}
            // The focus stays in the field until the setting takes it.
            onMouseDown={(event) => event.preventDefault()}
            onClick={() => onSelect(position)}
          >
            <div className="font-medium wrap-anywhere">{entry.title}</div>
            <div className="flex flex-wrap items-center gap-x-1 text-ui-xs text-muted">
              {entry.breadcrumb.map((crumb, index) => (
                // oxlint-disable-next-line react/no-array-index-key -- a crumb may come twice
                <Fragment key={`${index} ${crumb}`}>
                  {index > 0 && <IconChevronRightSm aria-hidden size={12} />}
                  <span className="wrap-anywhere">{crumb}</span>
                </Fragment>
              ))}
            </div>
          </div>
        )
      })}
    </div>
  )
}

/**
 * For the list "found" and position 2 this gives "found-2". The options and the scrolling effect
 * both go through it, as a differing id would leave the effect without its element.
 */
export function optionId(listId: string, position: number): string {
  return `${listId}-${position}`
}
