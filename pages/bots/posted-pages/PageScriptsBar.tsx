/*
 * A bar that says a page's scripts are off and offers a button to turn them on. It keeps no state:
 * whoever shows it decides what a press does and when the bar goes away.
 */
import { SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

export interface PageScriptsBarProps {
  readonly onTurnOn: () => void
}

export function PageScriptsBar({ onTurnOn }: PageScriptsBarProps) {
  const t = useTranslations("Bots.posted_pages")
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 border-b border-default px-hang py-2 text-ui-sm">
      <p role="status" className="min-w-0 grow basis-60 text-muted">
        {t("scripts_off")}
      </p>
      <SivoButton variant="secondary" size="xs" onClick={onTurnOn}>
        {t("turn_on_scripts")}
      </SivoButton>
    </div>
  )
}
