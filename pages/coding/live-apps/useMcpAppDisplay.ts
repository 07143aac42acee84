import { useTranslations } from "../../base/i18n/index.ts"
import { useLocalPluginDirectory } from "../../parts/plugins/index.ts"
import { mcpAppDisplay, type McpAppDisplay, type ShownMcpApp } from "./mcpAppDisplay.ts"

/** Only an app of a plugin asks for the plugins of this machine. */
export function useMcpAppDisplay(part: ShownMcpApp): McpAppDisplay {
  const t = useTranslations("Code.session.thread.mcp_app")
  const plugins = useLocalPluginDirectory({ isEnabled: part.provider?.type === "plugin" })
  return mcpAppDisplay(part, plugins, t("default_app_name"))
}
