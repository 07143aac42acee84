/*
 * Shows an explanation and one confirm button in a dialog footer. What confirming does is left to
 * the caller, who passes onConfirm along with the texts and may disable the button.
 */
import { SivoButton, SivoDialogFooter, SivoTypographyP } from "../../../base/design-system/index.ts"

export interface ReauthPromptProps {
  readonly description: string
  readonly confirmLabel: string
  readonly onConfirm: () => void
  readonly isDisabled?: boolean
}

export function ReauthPrompt({
  description,
  confirmLabel,
  onConfirm,
  isDisabled = false
}: ReauthPromptProps) {
  return (
    <>
      <SivoTypographyP size="sm" variant="muted">
        {description}
      </SivoTypographyP>
      <SivoDialogFooter>
        <SivoButton onClick={onConfirm} isDisabled={isDisabled}>
          {confirmLabel}
        </SivoButton>
      </SivoDialogFooter>
    </>
  )
}
