import { SivoButton, SivoFlex, SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

export interface InlineCanvaUnavailableFooterProps {
  readonly message: string
  /** Absent where another try would end the same. */
  readonly onRetry?: (() => void) | undefined
}

/** At the bottom of a card that can't show its document. */
export function InlineCanvaUnavailableFooter({
  message,
  onRetry
}: InlineCanvaUnavailableFooterProps) {
  const t = useTranslations("Chat.message.canvas")
  return (
    <SivoFlex
      justifyContent="center"
      alignItems="center"
      gap={2}
      className="w-full border-t border-default px-hang py-3"
    >
      <SivoTypographyP size="sm" variant="subtle" className="text-center text-balance">
        {message}
      </SivoTypographyP>
      {onRetry && (
        <SivoButton variant="ghost" size="sm" onClick={onRetry}>
          {t("try_again")}
        </SivoButton>
      )}
    </SivoFlex>
  )
}
