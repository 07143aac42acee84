import type { MenuEntry } from "#desktop-shell"

/** An entry that needs no window to do what it says. */
export const actionItem = (label: string, onClick: () => void, isEnabled = true): MenuEntry => ({
  type: "action",
  label,
  isEnabled,
  onClick: () => onClick()
})
