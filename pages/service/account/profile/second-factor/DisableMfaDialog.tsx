/*
 * Asks for confirmation and then removes the authenticator through the settings flow. The step
 * comes from the shared dialog state, combined with the outcome of the last attempt, so a refusal
 * for an old sign-in turns the confirmation into the prompt to sign in again. Success is reported
 * to the parent, which closes the dialog.
 */
import type { FrontendApi } from "@ory/client-fetch"
import { useState } from "react"
import {
  SivoButton,
  SivoDialogFooter,
  SivoTypographyP
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { updateSettings } from "../settings-flow/updateSettings.ts"
import { MfaDialogFrame } from "./MfaDialogFrame.tsx"
import { toDisableDialogView } from "./mfaSteps.ts"
import type { MfaDialog } from "./useMfaDialog.ts"

export interface DisableMfaDialogProps {
  readonly ory: FrontendApi
  readonly flowId: string
  readonly dialog: MfaDialog
  readonly onDisabled: () => void
  readonly onReauth: () => void
}

export function DisableMfaDialog({
  ory,
  flowId,
  dialog,
  onDisabled,
  onReauth
}: DisableMfaDialogProps) {
  const t = useTranslations("Shared.Account.mfa")
  const { action, close, disableOutcome, setDisableOutcome } = dialog
  const [isSending, setIsSending] = useState(false)
  // The shared step stays "confirm" after a failed attempt; only the outcome changes what is
  // shown.
  const { step, failure } = toDisableDialogView(dialog.step, disableOutcome)
  const disable = async () => {
    setIsSending(true)
    try {
      // An expired flow is renewed inside this call, so flowId may be out of date.
      const outcome = await updateSettings(ory, flowId, { method: "totp", totp_unlink: true })
      if (outcome.kind === "saved") onDisabled()
      else setDisableOutcome(outcome.kind === "reauth_needed" ? "reauth_needed" : "failed")
    } catch {
      // Network errors and unexpected statuses are thrown rather than returned, and show the same
      // text as a refusal.
      setDisableOutcome("failed")
    }
    // Needed after success too: the parent keeps this component mounted when the dialog closes,
    // and the button would still be loading at the next opening.
    setIsSending(false)
  }
  return (
    <MfaDialogFrame
      title={t("confirm.title")}
      isOpen={action === "disable"}
      step={step}
      onClose={close}
      onReauth={onReauth}
    >
      {step === "confirm" && (
        <>
          <SivoTypographyP size="sm">{t("confirm.description")}</SivoTypographyP>
          {failure && (
            <SivoTypographyP size="sm" variant="destructive" role="alert">
              {t("failed")}
            </SivoTypographyP>
          )}
          <SivoDialogFooter>
            <SivoButton variant="danger" isLoading={isSending} onClick={() => void disable()}>
              {t("confirm.confirm")}
            </SivoButton>
          </SivoDialogFooter>
        </>
      )}
    </MfaDialogFrame>
  )
}
