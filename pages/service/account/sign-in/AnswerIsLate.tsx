import { SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useHasLastedFor } from "../../../base/wake/index.ts"

/** After this long people wonder whether anything will come. */
const patienceMs = 5000

/** Beside a form that is on its way: nothing at first, and then what it waits for. */
export function AnswerIsLate() {
  const t = useTranslations("desktopAuth")
  const isLate = useHasLastedFor(true, patienceMs)
  return (
    <SivoTypographyP variant="muted" role="status" className="mt-4 text-center text-pretty">
      {isLate && t("answerIsLate")}
    </SivoTypographyP>
  )
}
