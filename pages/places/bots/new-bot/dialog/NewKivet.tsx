import { IconPlus, SivoButton, type SivoButtonProps } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { openNewChonk } from "./newChonkOpening.ts"

/** Finds the button in the page. */
export const NEW_KIVET_SELECTOR = "[data-new-kivet]"

export type NewKivetProps = Pick<SivoButtonProps, "variant" | "size" | "className">

/** Opens the dialog of a new bot. */
export function NewKivet(props: NewKivetProps) {
  const t = useTranslations("Bots.new_bot")
  return (
    <SivoButton variant="ghost" {...props} icon={IconPlus} data-new-kivet onClick={openNewChonk}>
      {t("title")}
    </SivoButton>
  )
}
