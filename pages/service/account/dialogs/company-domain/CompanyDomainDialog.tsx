/*
 * Draws the current step of the company-domain flow in one dialog and keeps no state itself. The
 * step arrives through `domain`. The form and the confirmation hand that same step back when
 * something is typed, submitted or accepted, and `domain` then carries the next step to draw. A
 * successful check swaps the form for the confirmation, and a refused switch swaps it back,
 * without the dialog closing in between.
 */
import type { FormEvent } from "react"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle,
  SivoField,
  SivoInput
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { CompanyDomainConfirmation, CompanyDomainForm } from "./companyDomainStep.ts"
import type { CompanyDomain } from "./useCompanyDomain.ts"
import { useRefusalText } from "./useRefusalText.ts"

/** Asks for the address of a company's own server, and then whether to go there. */
export function CompanyDomainDialog({ domain }: { readonly domain: CompanyDomain }) {
  const { step, close } = domain
  // Nothing calls off what the main process has been asked to do.
  const isConnecting = step.type === "confirmation" && step.connection === "connecting"
  // The step alone decides whether the dialog is open, so Escape or the close button work only by
  // way of `close()`. While the step is "connecting" such a request is dropped and the close
  // button is gone.
  return (
    <SivoDialog
      open={step.type !== "closed"}
      onOpenChange={(opens) => opens || isConnecting || close()}
    >
      <SivoDialogContent hasCloseButton={!isConnecting}>
        {step.type === "form" && <AddressForm form={step} domain={domain} />}
        {step.type === "confirmation" && <Confirmation confirmation={step} domain={domain} />}
      </SivoDialogContent>
    </SivoDialog>
  )
}

interface AddressFormProps {
  readonly form: CompanyDomainForm
  readonly domain: CompanyDomain
}

function AddressForm({ form, domain }: AddressFormProps) {
  const t = useTranslations("desktopAuth")
  const textOf = useRefusalText()
  const { input, isMoved, status } = form
  // Without `preventDefault` the browser would submit the form itself and load the page anew.
  // Enter submits as well as the button does, so the status is tested here too: a second Enter
  // during "checking" asks nothing.
  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (status.type !== "checking") void domain.check(form)
  }
  return (
    <form onSubmit={submit} noValidate className="contents">
      <SivoDialogHeader>
        <SivoDialogTitle>
          {t(isMoved ? "changeCompanyDomain" : "companyDomainTitle")}
        </SivoDialogTitle>
        <SivoDialogDescription>{t("companyDomainDescription")}</SivoDialogDescription>
      </SivoDialogHeader>
      <SivoField
        label={t("companyDomain")}
        error={status.type === "refused" && textOf(status.refusal)}
        className="min-w-0 wrap-anywhere"
      >
        <SivoInput
          autoFocus
          inputMode="url"
          spellCheck={false}
          autoCapitalize="none"
          placeholder="oska.company.com"
          value={input}
          onChange={(event) => domain.type(form, event.target.value)}
        />
      </SivoField>
      <SivoDialogFooter>
        <SivoButton type="submit" isLoading={status.type === "checking"}>
          {t("continue")}
        </SivoButton>
      </SivoDialogFooter>
    </form>
  )
}

interface ConfirmationProps {
  readonly confirmation: CompanyDomainConfirmation
  readonly domain: CompanyDomain
}

function Confirmation({ confirmation, domain }: ConfirmationProps) {
  const t = useTranslations("desktopAuth")
  const { host, isMoved, connection } = confirmation
  // Anything but "idle" locks the way to another address, so "quit_pending" does as well as
  // "connecting". That way leads to an empty form: `open` keeps `isMoved` but not the address that
  // was found.
  return (
    <>
      <SivoDialogHeader>
        <SivoDialogTitle className="wrap-anywhere">
          {t("companyDomainConfirmTitle", { host })}
        </SivoDialogTitle>
        <SivoDialogDescription role="status">
          {t(connection === "quit_pending" ? "companyDomainQuitting" : "companyDomainConfirm")}
        </SivoDialogDescription>
      </SivoDialogHeader>
      <SivoDialogFooter>
        <SivoButton
          variant="secondary"
          isDisabled={connection !== "idle"}
          onClick={() => domain.open(isMoved)}
        >
          {t("companyDomainOther")}
        </SivoButton>
        <SivoButton
          autoFocus
          isLoading={connection !== "idle"}
          onClick={() => void domain.use(confirmation)}
        >
          {t("companyDomainUse")}
        </SivoButton>
      </SivoDialogFooter>
    </>
  )
}
