import { IconPlus } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

/** At the end of a connector's row that leads to its connection: a plus, and under the pointer a word. */
export function IntegrationConnectTailIcon() {
  const t = useTranslations("Chat.integrations")
  return (
    <span className="grid shrink-0 items-center justify-items-end text-ui-xs text-muted *:col-start-1 *:row-start-1">
      <IconPlus aria-hidden size={14} className="group-hover/item:invisible" />
      <span className="opacity-0 group-hover/item:opacity-100">{t("connect")}</span>
    </span>
  )
}
