import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeMcpAppTabIcon } from "./CodeMcpAppTabIcon.tsx"
import { useTabMcpApp } from "./useTabMcpApp.ts"

/** Of the tab in which an app stands: how the app is called. */
export function McpAppTabTitle() {
  const t = useTranslations("Code.session.thread.mcp_app")
  return (
    <span className="flex items-center gap-1.5">
      <CodeMcpAppTabIcon />
      <span className="truncate">{useTabMcpApp()?.name ?? t("default_app_name")}</span>
    </span>
  )
}
