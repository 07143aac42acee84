/*
 * Draws the given icon at 16 pixels, hidden from screen readers.
 */
import type { IconComponent } from "../../../base/design-system/index.ts"

export function SidebarRowLeadingIcon({ icon: Icon }: { readonly icon: IconComponent }) {
  return <Icon size={16} aria-hidden />
}
