/*
 * Collects the address, the name and a new password for an account, with providers and the way
 * back to login below. The inputs write to the shared form state, and form.submitRegistration
 * sends them together. Errors come back in the view and find their input by its name.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import { EmailField } from "./EmailField.tsx"
import { OtherWay } from "./OtherWay.tsx"
import { ProviderButtons } from "./ProviderButtons.tsx"
import { StepField } from "./StepField.tsx"
import { StepForm } from "./StepForm.tsx"
import type { StepProps } from "./stepProps.ts"

export function RegistrationStep({ step, view, form, send, start }: StepProps<"registration">) {
  const t = useTranslations("desktopAuth")
  const { fields, change } = form
  // The "traits." names must match the field in the service's messages: an error for
  // "traits.email" appears under the address, and under another name no input would show it. The
  // address itself is kept in fields.identifier, not under a name of its own. Its input alone
  // takes the focus, being the first to fill in.
  return (
    <>
      <StepForm
        view={view}
        title={t("registerTitle")}
        description={t("registerDescription")}
        submitLabel={t("register")}
        onSubmit={form.submitRegistration}
      >
        <EmailField view={view} form={form} name="traits.email" />
        <div className="flex gap-3">
          <StepField
            view={view}
            name="traits.name.first"
            label={t("firstName")}
            autoComplete="given-name"
            value={fields.firstName}
            onChange={(firstName) => change({ firstName })}
          />
          <StepField
            view={view}
            name="traits.name.last"
            label={t("lastName")}
            autoComplete="family-name"
            value={fields.lastName}
            onChange={(lastName) => change({ lastName })}
          />
        </div>
        <StepField
          view={view}
          name="password"
          label={t("newPassword")}
          type="password"
          autoComplete="new-password"
          value={fields.password}
          onChange={(password) => change({ password })}
        />
      </StepForm>
      <ProviderButtons isAlternative providers={step.providers} view={view} send={send} />
      <OtherWay question={t("haveAccount")} label={t("signIn")} onClick={() => start("login")} />
    </>
  )
}
