/*
 * Takes the locale and a translated default name from hooks and passes them to getMcpAppName with
 * the part.
 */
import { useLocale, useTranslations } from "../../../i18n/index.ts"
import type { McpAppPart } from "../McpAppPart.ts"
import { getMcpAppName } from "../services/getMcpAppName.ts"

export function useMcpAppDisplayName(part: McpAppPart): string {
  const t = useTranslations("Chat.mcp_app")
  const locale = useLocale()
  return getMcpAppName({ defaultName: t("default_name"), locale, part })
}
