import {
  IconArrowRotateClockwise,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface PluginsLoadErrorProps {
  /** Where it stays while the list is read once more. */
  readonly isRetrying?: boolean
  readonly onRetry: () => void
}

/** Stands for the list that couldn't be read. */
export function PluginsLoadError({ isRetrying = false, onRetry }: PluginsLoadErrorProps) {
  const t = useTranslations("Plugins.load_error")
  return (
    <SivoEmptyStateCard title={t("title")} description={t("description")}>
      <SivoEmptyStateCardAction
        icon={IconArrowRotateClockwise}
        isLoading={isRetrying}
        onClick={onRetry}
      >
        {t("retry")}
      </SivoEmptyStateCardAction>
    </SivoEmptyStateCard>
  )
}
