/*
 * Builds the settings entry for keyboard shortcuts: its label and icon, what the settings search
 * can find in it, and the rows it renders. The hooks deliver the texts, the keymap and the
 * editable commands, and the search items join them. A command that the keymap doesn't resolve as
 * available gets no search item.
 */
import { IconKeyboard } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCommandBindingSources } from "../../../base/keybindings/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { shortcutSearchId, useEditableShortcuts } from "./editableShortcuts.ts"
import { ShortcutRows } from "./ShortcutRows.tsx"
import { useShortcutTexts } from "./useShortcutTexts.ts"

/** Null in a plain browser, where nobody can change them. */
export function useShortcutsSection(): SettingsSection | null {
  const t = useTranslations("settings.shortcuts")
  const categories = useTranslations("Keybindings.categories")
  const { nameOf } = useShortcutTexts()
  const { keymap } = useCommandBindingSources()
  const { isDesktop } = useDesktop()
  const shortcuts = useEditableShortcuts()
  // Stands below the hooks because React needs the same hooks in the same order on each render.
  if (!isDesktop) return null
  return {
    id: "shortcuts",
    icon: IconKeyboard,
    label: t("title"),
    isUnseen: false,
    searchItems: shortcuts
      .filter((command) => keymap.resolve(command)?.available)
      .map((command) => ({
        id: shortcutSearchId(command),
        title: nameOf(command.id),
        keywords: splitKeywords(t("keywords")),
        breadcrumb: [categories(command.category)]
      })),
    render: () => <ShortcutRows />
  }
}
