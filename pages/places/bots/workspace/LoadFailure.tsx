import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface LoadFailureProps {
  readonly text: string
  readonly isRetrying: boolean
  readonly onRetry: () => void
}

/** Stands in the place of a section that the service hasn't told. */
export function LoadFailure({ text, isRetrying, onRetry }: LoadFailureProps) {
  const t = useTranslations("Bots.workspace")
  return (
    <div role="alert" className="flex flex-wrap items-center gap-3 text-ui-sm text-muted">
      {text}
      <SivoButton variant="secondary" size="sm" isLoading={isRetrying} onClick={onRetry}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}
