/*
 * Joins the title bar's button to the toggle of the sidebar around it.
 */
import { useSivoSidebar } from "../../../base/design-system/index.ts"
import { DesktopTitleBar } from "./DesktopTitleBar.tsx"

export function OskaDesktopTitleBar() {
  const { toggleSidebar } = useSivoSidebar({ required: true })
  return <DesktopTitleBar onSidebarToggle={toggleSidebar} />
}
