/*
 * Turns the save state of a text draft into a short text beside the document, and an error into a
 * reason with a button that calls `onRetry`. An idle draft shows nothing.
 */
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { isTooLargeSaveError } from "../../../documents/canvas-data/index.ts"
import type { TextDraftState } from "../../../service/text-drafts/index.ts"

export interface SaveStatusProps extends Pick<TextDraftState, "status" | "error"> {
  readonly onRetry: () => void
}

/** How far the service has what was typed. */
export function SaveStatus({ status, error, onRetry }: SaveStatusProps) {
  const t = useTranslations("Chat.canvas.panel.save_status")
  if (status === "idle") return null
  // The status itself is the translation key, so a new status needs a text of the same name.
  if (status !== "error") return t(status)
  return (
    <span className="flex items-center gap-1">
      <span className="text-danger">{t(chooseReason(error))}</span>
      <SivoButton variant="ghost" size="xs" onClick={onRetry}>
        {t("try_again")}
      </SivoButton>
    </span>
  )
}

function chooseReason(error: unknown) {
  // Size is tested first, so such an error reads "too_large" whether or not it counts as
  // retryable.
  if (isTooLargeSaveError(error)) return "too_large"
  return isRetryableError(error) ? "error" : "refused"
}
