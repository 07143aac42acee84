/*
 * Follows the active app of the shared controller and turns it into a name and an icon.
 */
import { useSyncExternalStore } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useLocalPluginDirectory } from "../../../parts/plugins/index.ts"
import { chatAppController } from "../../../talk/live-apps/index.ts"
import { mcpAppDisplay, type McpAppDisplay } from "../mcpAppDisplay.ts"

/** How the app beside the session is called and drawn. Null while there is none. */
export function useTabMcpApp(): McpAppDisplay | null {
  const t = useTranslations("Code.session.thread.mcp_app")
  const active = useSyncExternalStore(chatAppController.subscribe, () => chatAppController.active)
  // The controller can also hold an app of another surface, which counts as none for this tab.
  const app = active?.context.surface === "code" ? active : null
  const plugins = useLocalPluginDirectory({ isEnabled: app?.provider?.type === "plugin" })
  return app && mcpAppDisplay(app, plugins, t("default_app_name"))
}
