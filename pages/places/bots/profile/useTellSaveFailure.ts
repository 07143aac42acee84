import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { useTellOnceGone } from "../page/useTellOnceGone.ts"

/** Whoever has closed the profile before the service has refused reads it over the page. */
export function useTellSaveFailure(): () => void {
  const t = useTranslations("Bots.profile")
  const { botName } = useBotPageHost().state
  const tellOnceGone = useTellOnceGone()
  return useSivoStableCallback(() =>
    tellOnceGone({ title: botName, description: t("save_failed") })
  )
}
