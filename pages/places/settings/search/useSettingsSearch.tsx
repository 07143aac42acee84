/*
 * Runs the search of the settings dialog: it keeps the query and the highlighted position, works
 * out the results, and hands back the field and the list for the dialog to place. Typing sets a
 * new query, arrow keys move the highlight, and Enter or a choice in the list selects an entry.
 * Selecting first opens the entry's place and empties the query, then looks for the setting below
 * `contentRef`, which therefore has to be attached around the sections.
 */
import {
  useId,
  useMemo,
  useRef,
  useState,
  type KeyboardEvent,
  type ReactNode,
  type RefObject
} from "react"
import { flushSync } from "react-dom"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { SettingsPlace } from "../dialog/settingsPlace.ts"
import type { SettingsDialogSection } from "../SettingsSection.ts"
import { searchSettings } from "./searchSettings.ts"
import { revealSetting } from "./searchTargets.ts"
import { SettingsSearchField } from "./SettingsSearchField.tsx"
import { optionId, SettingsSearchResults } from "./SettingsSearchResults.tsx"
import { toSearchEntries } from "./toSearchEntries.ts"

export interface SettingsSearchOptions {
  readonly sections: readonly SettingsDialogSection[]
  readonly onOpen: (place: SettingsPlace) => void
}

export interface SettingsSearch {
  readonly field: ReactNode
  readonly results: ReactNode
  /** For the element around the sections. */
  readonly contentRef: RefObject<HTMLDivElement | null>
  readonly isShowingResults: boolean
}

/** Finds a setting anywhere in the dialog and leads to it. */
export function useSettingsSearch({
  sections,
  onOpen,
  autoFocus
}: SettingsSearchOptions & { readonly autoFocus: boolean }): SettingsSearch {
  const t = useTranslations("settings.search")
  const listId = useId()
  const contentRef = useRef<HTMLDivElement>(null)
  // Both live in one state, so a new query and the return to the first result arrive in the same
  // render. Apart, the highlight could point past the end of a shorter list.
  const [{ query, highlighted }, setSearch] = useState({ query: "", highlighted: 0 })
  // searchSettings keeps its index by entry object, so entries that stay the same between
  // keystrokes are not read again.
  const entries = useMemo(() => toSearchEntries(sections), [sections])
  const results = useMemo(() => searchSettings(entries, query), [entries, query])
  // Spaces alone do not count as a query, while "…" does and shows an empty result.
  const isShowingResults = query.trim() !== ""

  const highlight = (position: number) => setSearch({ query, highlighted: position })
  const select = (position: number) => {
    const entry = results[position]
    const content = contentRef.current
    // Enter or a click can do nothing without an entry at that position or a place to look for it.
    if (!entry || !content) return
    // The length of the query is sent, not its text. Positions count from 0.
    track(TrackingEventName.SEARCH_RESULT_SELECTED, {
      list: "settings",
      setting_id: entry.id,
      position,
      query_length: query.length
    })
    // The setting must be on the page, and out from under the results, before it can be shown.
    flushSync(() => {
      onOpen(entry)
      setSearch({ query: "", highlighted: 0 })
    })
    // Not awaited: the section may still have to load, and revealSetting gives up by itself after
    // three seconds.
    void revealSetting(content, entry.id, entry.section ?? entry.menu)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const count = results.length
    // While an input method is composing, Enter and the arrows belong to it.
    if (count === 0 || event.nativeEvent.isComposing) return
    // Wraps at both ends. With three results, down from 2 gives 3 % 3 = 0, and up from 0 gives (0
    // - 1 + 3) % 3 = 2.
    if (event.key === "ArrowDown") highlight((highlighted + 1) % count)
    else if (event.key === "ArrowUp") highlight((highlighted - 1 + count) % count)
    else if (event.key === "Enter") select(highlighted)
    else return
    // Reached by the three handled keys alone. It keeps the arrows from moving the caret in the
    // field; other keys have returned above and type as usual.
    event.preventDefault()
  }

  return {
    contentRef,
    isShowingResults,
    field: (
      <SettingsSearchField
        label={t("label")}
        query={query}
        onQueryChange={(changed) => setSearch({ query: changed, highlighted: 0 })}
        autoFocus={autoFocus}
        onKeyDown={onKeyDown}
        role="combobox"
        aria-expanded={isShowingResults && results.length > 0}
        aria-controls={listId}
        aria-activedescendant={results.length > 0 ? optionId(listId, highlighted) : undefined}
      />
    ),
    results: isShowingResults && (
      <SettingsSearchResults
        id={listId}
        query={query}
        results={results}
        highlighted={highlighted}
        onHighlight={highlight}
        onSelect={select}
      />
    )
  }
}
