import { IconApplications } from "../../../base/design-system/index.ts"
import { McpAppDisplayIconView } from "../McpAppDisplayIconView.tsx"
import { useTabMcpApp } from "./useTabMcpApp.ts"

/** Of the tab in which an app stands. */
export function CodeMcpAppTabIcon() {
  const display = useTabMcpApp()
  return display ? (
    <McpAppDisplayIconView {...display} />
  ) : (
    <IconApplications size={16} aria-hidden />
  )
}
