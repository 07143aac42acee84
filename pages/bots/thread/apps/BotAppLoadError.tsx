/*
 * Tells that an app couldn't be loaded, as an alert that screen readers announce, and leaves the
 * retry to its caller.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export function BotAppLoadError({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTranslations("Bots.apps")
  return (
    <div
      role="alert"
      className="flex h-35 flex-col items-center justify-center gap-2 text-center text-ui-sm text-muted"
    >
      {t("load_error")}
      <SivoButton variant="secondary" size="sm" onClick={onRetry}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}
