/*
 * Two small labels, blue and yellow, worded by the `Chat.left_panel` translations. Neither takes
 * props, so whoever draws one decides when it shows.
 */
import { SivoBadge } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export function SidebarNewBadge() {
  const t = useTranslations("Chat.left_panel")
  return <SivoBadge color="blue">{t("new_badge_label")}</SivoBadge>
}

export function SidebarInternalBadge() {
  const t = useTranslations("Chat.left_panel")
  return <SivoBadge color="yellow">{t("internal_badge")}</SivoBadge>
}
