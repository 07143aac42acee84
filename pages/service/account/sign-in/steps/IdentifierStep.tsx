/*
 * Asks for the address first and offers the ways round it: a provider, or a new account. The form
 * sends through form.submitIdentifier, the providers through send, and the link calls start with
 * "register".
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import { EmailField } from "./EmailField.tsx"
import { OtherWay } from "./OtherWay.tsx"
import { ProviderButtons } from "./ProviderButtons.tsx"
import { StepForm } from "./StepForm.tsx"
import type { StepProps } from "./stepProps.ts"

export function IdentifierStep({ step, view, form, send, start }: StepProps<"identifier">) {
  const t = useTranslations("desktopAuth")
  // The provider buttons stand outside the form, so pressing one cannot submit a half-typed
  // address.
  return (
    <>
      <StepForm
        view={view}
        title={t("signInTitle")}
        description={t("signInDescription")}
        submitLabel={t("continue")}
        onSubmit={form.submitIdentifier}
      >
        <EmailField view={view} form={form} name="identifier" />
      </StepForm>
      <ProviderButtons isAlternative providers={step.providers} view={view} send={send} />
      <OtherWay
        question={t("newHere")}
        label={t("createAccount")}
        onClick={() => start("register")}
      />
    </>
  )
}
