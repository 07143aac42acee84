import { matchSurfaceRoute } from "#shared/desktop/navigation/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppLink, useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { closeSettings } from "../dialog/settingsPlace.ts"

/** Leads to what is remembered, on the surface that the user is on. */
export function MemoriesLink() {
  const t = useTranslations("Personalization.chat.memories")
  const surface = useAppNavigationSelector(({ pathname }) => matchSurfaceRoute(pathname)?.surface)
  return (
    <AppLink
      href={surface === "chat" ? "/chat/memories" : "/work/memories"}
      className="text-ui-sm text-link underline"
      onClick={closeSettings}
    >
      {t("show")}
    </AppLink>
  )
}
