/*
 * Gathers what `getMcpAppName` needs to name an app: the translated default, the locale, the part
 * and the plugin's display name.
 */
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { useLibraryPlugins } from "../../../parts/plugins/index.ts"
import { getMcpAppProvider, type McpAppPart } from "../../message-model/index.ts"
import { getMcpAppName } from "../services/getMcpAppName.ts"

export function useMcpAppDisplayName(part: McpAppPart): string {
  const t = useTranslations("Chat.mcp_app")
  const locale = useLocale()
  const { type, pluginName } = getMcpAppProvider(part)
  const plugins = useLibraryPlugins({ isEnabled: type === "plugin" })
  // Without a list or a match this is undefined, and the display name is passed on as undefined.
  const plugin = plugins?.find(({ name }) => name === pluginName)
  return getMcpAppName({
    defaultName: t("default_name"),
    locale,
    part,
    pluginDisplayName: plugin?.displayName
  })
}
