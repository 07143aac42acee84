/*
 * Two icon-only buttons for a message, one to retry and one to rewind. They hold no state and
 * decide nothing: the caller passes the action and chooses when to draw them.
 */
import {
  IconArrowRotateAnticlockwise,
  IconPen,
  SivoButton,
  SivoButtonTooltip
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

export function MessageRetryButton({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTranslations("Code")
  // One text serves as both the accessible name and the tooltip, as the icon alone has no words.
  // `MessageRewindButton` uses a separate text for each.
  const label = t("session.thread.retry")
  return (
    <SivoButton
      variant="ghost"
      size="sm"
      mode="icon-only"
      icon={IconArrowRotateAnticlockwise}
      aria-label={label}
      onClick={onRetry}
    >
      <SivoButtonTooltip side="bottom">{label}</SivoButtonTooltip>
    </SivoButton>
  )
}

/** Takes the message back, to say it in other words. */
export function MessageRewindButton({ onRewind }: { readonly onRewind: () => void }) {
  const t = useTranslations("Code")
  return (
    <SivoButton
      variant="ghost"
      size="sm"
      mode="icon-only"
      icon={IconPen}
      aria-label={t("session.thread.rewind.aria_label")}
      onClick={onRewind}
    >
      <SivoButtonTooltip side="bottom">{t("session.thread.rewind.button_title")}</SivoButtonTooltip>
    </SivoButton>
  )
}
