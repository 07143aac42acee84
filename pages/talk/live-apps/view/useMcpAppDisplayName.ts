import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { McpAppPart } from "../../message-model/index.ts"
import { getMcpAppName } from "../services/getMcpAppName.ts"

export function useMcpAppDisplayName(part: McpAppPart): string {
  const t = useTranslations("Chat.mcp_app")
  const locale = useLocale()
  return getMcpAppName({ defaultName: t("default_name"), locale, part })
}
