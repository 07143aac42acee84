import type { BrowserNavigationTarget } from "#shared/desktop/modules/index.ts"

type Key = Pick<
  KeyboardEvent,
  "key" | "isComposing" | "metaKey" | "ctrlKey" | "altKey" | "shiftKey"
>

/** The new tab that a key in the address field asks for. Null for all other keys, Enter alone included. */
export function browserAddressSubmitTarget(
  { key, isComposing, metaKey, ctrlKey, altKey, shiftKey }: Key,
  isMac: boolean
): Exclude<BrowserNavigationTarget, "current-tab"> | null {
  if (isComposing || key !== "Enter" || ctrlKey || shiftKey || metaKey === altKey) return null
  if (altKey) return "foreground-tab"
  return isMac ? "background-tab" : null
}
