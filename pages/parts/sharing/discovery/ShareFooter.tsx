/*
 * Renders the share button at the end of its line, or an empty line when there is no `onShare`.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface ShareFooterProps {
  /**
   * Counts as true when left out, so a caller must pass false before anything can be shared.
   */
  readonly shareDisabled?: boolean | undefined
  readonly onShare?: (() => void) | undefined
  readonly isSharing?: boolean | undefined
}

export function ShareFooter({
  shareDisabled = true,
  onShare,
  isSharing = false
}: ShareFooterProps) {
  const t = useTranslations("Shared.share_discovery")
  return (
    <div className="flex justify-end">
      {onShare && (
        <SivoButton size="sm" isDisabled={shareDisabled} isLoading={isSharing} onClick={onShare}>
          {t("share_button")}
        </SivoButton>
      )}
    </div>
  )
}
