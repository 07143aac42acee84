/*
 * Marks a skill as read-only and explains why in a tooltip; `tabIndex` lets the badge take focus,
 * so the explanation can be reached by keyboard, too.
 */
import {
  SivoBadge,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export function ReadOnlyBadge() {
  const t = useTranslations("Skills.editor.errors")
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <SivoBadge tabIndex={0}>{t("read_only_badge")}</SivoBadge>
      </SivoTooltipTrigger>
      <SivoTooltipContent side="bottom">{t("read_only_badge_tooltip")}</SivoTooltipContent>
    </SivoTooltip>
  )
}
