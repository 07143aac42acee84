import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface BackButtonsProps {
  readonly onBack: () => void
  /** Where the way back does not lead past the list of providers. */
  readonly onOtherProvider?: (() => void) | undefined
}

/** At the start of the footer of each step. */
export function BackButtons({ onBack, onOtherProvider }: BackButtonsProps) {
  const t = useTranslations("Code.repositories")
  return (
    <div className="me-auto flex flex-wrap gap-2">
      <SivoButton variant="soft" onClick={onBack}>
        {t("back")}
      </SivoButton>
      {onOtherProvider && (
        <SivoButton variant="ghost" onClick={onOtherProvider}>
          {t("other_provider")}
        </SivoButton>
      )}
    </div>
  )
}
