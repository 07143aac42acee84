/*
 * Builds the menu for editable text, a selection or a link. The list has the same entries each
 * time, with those that don't apply marked as hidden; `drawMenu` drops these and the separators
 * left without neighbours.
 */
import type { ContextTarget } from "../in-page/menu/watchContextMenus.ts"
import type { MenuEntry, MenuTexts } from "../interface/Menu.ts"

export function textMenu(
  { hasSelection, isEditable, isPassword, link }: ContextTarget,
  texts: MenuTexts,
  copy: (text: string) => void
): readonly MenuEntry[] {
  // In a password field, cut and copy stay visible but disabled, even with a selection.
  const canCopy = hasSelection && !isPassword
  return [
    { type: "role", role: "cut", isVisible: isEditable, isEnabled: canCopy },
    { type: "role", role: "copy", isVisible: isEditable || hasSelection, isEnabled: canCopy },
    { type: "role", role: "paste", isVisible: isEditable },
    { type: "separator" },
    { type: "role", role: "selectAll", isVisible: isEditable },
    { type: "separator" },
    {
      type: "action",
      label: texts.copyLink,
      isVisible: link !== null,
      onClick: () => copy(link ?? "")
    }
  ]
}
