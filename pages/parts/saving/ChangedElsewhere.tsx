import { SivoAlert, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

export type ChosenText = "mine" | "theirs"

export interface ChangedElsewhereAlertProps {
  readonly className?: string
  /** Shows both. Without it they are in view, and the alert itself lets one choose. */
  readonly onCompare?: () => void
  readonly onChoose: (text: ChosenText) => void
}

/** Somebody has changed a document while its user did. */
export function ChangedElsewhereAlert({
  className,
  onCompare,
  onChoose
}: ChangedElsewhereAlertProps) {
  const t = useTranslations("Saving.conflict")
  return (
    <SivoAlert status="warning" title={t("title")} className={className}>
      {t("description")}
      {onCompare ? (
        <SivoAlert.PrimaryAction onClick={onCompare}>{t("compare")}</SivoAlert.PrimaryAction>
      ) : (
        <>
          <SivoAlert.PrimaryAction onClick={() => onChoose("mine")}>
            {t("keep_mine")}
          </SivoAlert.PrimaryAction>
          <SivoAlert.SecondaryAction onClick={() => onChoose("theirs")}>
            {t("take_theirs")}
          </SivoAlert.SecondaryAction>
        </>
      )}
    </SivoAlert>
  )
}

/** The same choice, for the header of a comparison. */
export function ChooseTextButtons({ onChoose }: Pick<ChangedElsewhereAlertProps, "onChoose">) {
  const t = useTranslations("Saving.conflict")
  return (
    <>
      <SivoButton size="sm" onClick={() => onChoose("mine")}>
        {t("keep_mine")}
      </SivoButton>
      <SivoButton variant="secondary" size="sm" onClick={() => onChoose("theirs")}>
        {t("take_theirs")}
      </SivoButton>
    </>
  )
}
