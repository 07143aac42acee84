/*
 * Renders the retry button of an error card; what retrying means is up to the onRetry handler
 * passed in.
 */
import { IconArrowRotateAnticlockwise, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface ErrorRetryButtonProps {
  /**
   * Kept by the caller, as the button has no state of its own.
   */
  readonly isDisabled?: boolean
  readonly onRetry: () => void
}

export function ErrorRetryButton({ isDisabled, onRetry }: ErrorRetryButtonProps) {
  const t = useTranslations("Chat")
  return (
    <SivoButton
      variant="ghost"
      icon={IconArrowRotateAnticlockwise}
      isDisabled={isDisabled}
      onClick={onRetry}
    >
      {t("message_error_card.retry_cta")}
    </SivoButton>
  )
}
