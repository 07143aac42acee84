/*
 * Lists the editable commands by category and narrows them by a search over names and keys. Keymap
 * and preferences are live subscriptions, so rows follow a saved change without a reload here. The
 * list passes through three filters: what the person is offered, what the keymap knows, and what
 * the query matches. The fixed writing keys appear only while there is no search, and the reset
 * button only while some preference exists.
 */
import { useEffect, useRef, useState } from "react"
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import type { ShortcutRpcs } from "#shared/desktop/keybindings/rpc.ts"
import {
  SivoButton,
  SivoTypographyH3,
  SivoTypographyP,
  toast,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../base/rpc/index.ts"
import { matchQuality } from "../search/matchQuality.ts"
import { SETTINGS_SEARCH_REVEAL_EVENT } from "../search/searchTargets.ts"
import { readSearchText } from "../search/searchText.ts"
import { SettingsSearchField } from "../search/SettingsSearchField.tsx"
import { useEditableShortcuts } from "./editableShortcuts.ts"
import { faultOf } from "./saveShortcut.ts"
import { ShortcutRow } from "./ShortcutRow.tsx"
import { useShortcutTexts } from "./useShortcutTexts.ts"
import { WritingKeys } from "./WritingKeys.tsx"

/** All commands whose keys can be changed, in groups, with a search of their own. */
export function ShortcutRows() {
  const t = useTranslations("settings.shortcuts")
  const categories = useTranslations("Keybindings.categories")
  const runtime = useRpcRuntime<typeof ShortcutRpcs>()
  // Both subscriptions suspend, so the code below can count on having values; the waiting is shown
  // by a boundary further up.
  const keymap = useSuspenseSubscription(runtime, "shortcuts.keymap")
  const preferences = useSuspenseSubscription(runtime, "shortcuts.preferences")
  const [query, setQuery] = useState("")
  const list = useRef<HTMLDivElement>(null)
  const { nameOf, keysOf, explain } = useShortcutTexts()
  const { confirm } = useSivoConfirmDialog()

  // A row that the query has filtered out is not in the page and cannot be revealed. The
  // surrounding dialog is therefore watched for reveal events, and the query is emptied when one
  // asks for a shortcut. Outside a dialog nothing is attached.
  useEffect(() => {
    const dialog = list.current?.closest("[role=dialog]")
    const showAll = (event: Event) => {
      // The detail is checked as unknown because any event may carry this name. The prefix is the
      // one `shortcutSearchId` puts before a command's id; other ids leave the query alone.
      const id: unknown = event instanceof CustomEvent ? event.detail : null
      if (typeof id === "string" && id.startsWith("shortcuts.")) setQuery("")
    }
    // Capturing lets the dialog hear the event before the elements inside it. Removal has to name
    // the same capture flag, or the listener would stay.
    dialog?.addEventListener(SETTINGS_SEARCH_REVEAL_EVENT, showAll, { capture: true })
    return () =>
      dialog?.removeEventListener(SETTINGS_SEARCH_REVEAL_EVENT, showAll, { capture: true })
  }, [])

  const { words } = readSearchText(query)
  const isFound = (command: SivoKeybinding) => {
    // Keys are searched as they are displayed, all in one text with the name, so a query may mix
    // both.
    const keys = (keymap.bindings[command.id] ?? []).map(keysOf).join(" ")
    const text = readSearchText(`${nameOf(command.id)} ${keys}`)
    // Each word must match somewhere, in any order. A query without words passes every command,
    // since `every` is true for an empty list.
    return words.every((word) => matchQuality(word, text, true) > 0)
  }
  // Commands absent from the keymap go before the search. Order is kept throughout, and
  // `Map.groupBy` then places each category where its first found command stands.
  const found = useEditableShortcuts()
    .filter(({ id }) => id in keymap.bindings)
    .filter(isFound)
  const resetAll = async () => {
    // A fault here belongs to no single row, so it goes to a toast; success needs no message
    // because the subscriptions bring the new state.
    const fault = await faultOf(runtime.command("shortcuts.resetAll"))
    if (fault) toast.error({ title: explain(fault) })
  }
  return (
    <div ref={list}>
      <SettingsSearchField label={t("search")} query={query} onQueryChange={setQuery} />
      {found.length === 0 && (
        <SivoTypographyP role="status" size="sm" variant="muted" className="pt-4 wrap-anywhere">
          {t("notFound", { query: query.trim() })}
        </SivoTypographyP>
      )}
      {[...Map.groupBy(found, ({ category }) => category)].map(([category, commands]) => (
        <section key={category} aria-label={categories(category)}>
          <SivoTypographyH3 size="xs" weight="medium" variant="subtle" className="pt-4 pb-1">
            {categories(category)}
          </SivoTypographyH3>
          {commands.map((command) => (
            <ShortcutRow
              key={command.id}
              command={command}
              keymap={keymap}
              preference={preferences[command.id]}
            />
          ))}
        </section>
      ))}
      {words.length === 0 && <WritingKeys />}
      {Object.keys(preferences).length > 0 && (
        <SivoButton
          variant="secondary"
          className="mt-5"
          onClick={() =>
            confirm({
              title: t("resetAll.title"),
              description: t("resetAll.description"),
              confirm: { label: t("resetAll.confirm"), onClick: resetAll }
            })
          }
        >
          {t("resetAll.confirm")}
        </SivoButton>
      )}
    </div>
  )
}
