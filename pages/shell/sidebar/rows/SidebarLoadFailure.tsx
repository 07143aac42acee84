/*
 * Tells that a list could not be loaded and offers another try. The alert role lets screen readers
 * announce the text, which is shown as given, while the caller does the loading in `onRetry`.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface SidebarLoadFailureProps {
  readonly text: string
  readonly onRetry: () => void
}

/** Stands where a list would. */
export function SidebarLoadFailure({ text, onRetry }: SidebarLoadFailureProps) {
  const t = useTranslations("Chat.left_panel")
  return (
    <div role="alert" className="flex flex-col items-start gap-2 px-7 py-2 text-ui-sm text-muted">
      {text}
      <SivoButton size="sm" variant="secondary" onClick={onRetry}>
        {t("try_again")}
      </SivoButton>
    </div>
  )
}
