/*
 * Leads through turning on the second factor: first the picture or key to put into an
 * authenticator, then the code it produces. The current step lives in the shared dialog state,
 * while the typed code and its error stay local to the code step. A saved change goes to the
 * parent, a refused one is explained under the field, and a sign-in that has grown too old moves
 * the dialog to its "reauth" step.
 */
import type { FrontendApi } from "@ory/client-fetch"
import { useState, type FormEvent } from "react"
import {
  SivoButton,
  SivoDialogFooter,
  SivoField,
  SivoInput,
  SivoTypographyP
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { getFlowErrorMessages } from "../settings-flow/getFlowErrorMessages.ts"
import { updateSettings } from "../settings-flow/updateSettings.ts"
import { MfaDialogFrame } from "./MfaDialogFrame.tsx"
import type { TotpOffer } from "./totpNodes.ts"
import type { MfaDialog } from "./useMfaDialog.ts"

export interface EnableMfaDialogProps {
  readonly ory: FrontendApi
  readonly flowId: string
  readonly offer: TotpOffer
  readonly dialog: MfaDialog
  readonly onEnabled: () => void
  /**
   * Starts the new sign-in. It is called from the button of the "reauth" step, not as soon as the
   * service turns a code down.
   */
  readonly onReauth: () => void
}

/**
 * onReauth is taken out of the rest because CodeStep gets a different one, which only changes the
 * step.
 */
export function EnableMfaDialog({ offer, dialog, onReauth, ...props }: EnableMfaDialogProps) {
  const t = useTranslations("Shared.Account.mfa")
  const { action, setStep, close } = dialog
  // Some services send the code themselves.
  const hasSomethingToScan = offer.qr !== null || offer.secret !== null
  // Derived on each render and not stored: with neither picture nor key, a stored "scan" is shown
  // as "code", and the person never meets an empty step.
  const step = dialog.step === "scan" && !hasSomethingToScan ? "code" : dialog.step
  return (
    <MfaDialogFrame
      title={t("scan.title")}
      isOpen={action === "enable"}
      step={step}
      onClose={close}
      onReauth={onReauth}
    >
      {step === "scan" && <ScanStep offer={offer} onNext={() => setStep("code")} />}
      {step === "code" && <CodeStep {...props} offer={offer} onReauth={() => setStep("reauth")} />}
    </MfaDialogFrame>
  )
}

interface ScanStepProps {
  readonly offer: TotpOffer
  readonly onNext: () => void
}

function ScanStep({ offer: { qr, secret }, onNext }: ScanStepProps) {
  const t = useTranslations("Shared.Account.mfa.scan")
  return (
    <>
      <SivoTypographyP size="sm">{t("description")}</SivoTypographyP>
      {/* Phones read dark squares on white, whatever the theme. */}
      {qr && (
        <img
          src={qr}
          alt={t("qr")}
          data-theme="light"
          className="mx-auto my-3 size-48 bg-default p-2"
        />
      )}
      {secret && (
        <SivoTypographyP size="sm" className="my-2">
          {t("key")} <code className="break-all select-all">{secret}</code>
        </SivoTypographyP>
      )}
      <SivoDialogFooter>
        <SivoButton onClick={onNext}>{t("next")}</SivoButton>
      </SivoDialogFooter>
    </>
  )
}

/**
 * Without the dialog, this step can change it only through its callbacks.
 */
type CodeStepProps = Omit<EnableMfaDialogProps, "dialog">

function CodeStep({ ory, flowId, offer, onEnabled, onReauth }: CodeStepProps) {
  const t = useTranslations("Shared.Account.mfa")
  const [code, setCode] = useState("")
  const [isSending, setIsSending] = useState(false)
  // Stays under the field until another attempt replaces it.
  const [problem, setProblem] = useState<string | null>(null)

  const send = async () => {
    setIsSending(true)
    try {
      // Spaces that come along with a pasted code are cut off, so " 123456 " is sent as "123456".
      // The const assertion keeps "totp" a literal, by which the type of the body is chosen.
      const change = { method: "totp", totp_code: code.trim() } as const
      const outcome = await updateSettings(ory, flowId, change)
      // Complaints are joined into one line, such as "Too short Taken". A refusal that carries no
      // error text yields an empty string, and the general message takes its place.
      if (outcome.kind === "saved") onEnabled()
      else if (outcome.kind === "reauth_needed") onReauth()
      else setProblem(getFlowErrorMessages(outcome.flow).join(" ") || t("failed"))
    } catch {
      setProblem(t("failed"))
    }
    // Reached after failures as well, so that another code can be sent.
    setIsSending(false)
  }
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault()
    // React passes events up the component tree, even out of a portal, so a form around the
    // section would otherwise receive this submit too.
    event.stopPropagation()
    void send()
  }
  return (
    <form onSubmit={submit} className="grid gap-3">
      <SivoTypographyP size="sm">{t("code.description")}</SivoTypographyP>
      {offer.notes.map((note) => (
        <SivoTypographyP key={note} size="sm" variant="muted">
          {note}
        </SivoTypographyP>
      ))}
      <SivoField label={t("code.label")} error={problem ?? undefined}>
        <SivoInput
          autoFocus
          autoComplete="one-time-code"
          inputMode="numeric"
          value={code}
          onChange={({ target }) => setCode(target.value)}
        />
      </SivoField>
      <SivoDialogFooter>
        <SivoButton type="submit" isLoading={isSending} isDisabled={code.trim() === ""}>
          {t("code.confirm")}
        </SivoButton>
      </SivoDialogFooter>
    </form>
  )
}
