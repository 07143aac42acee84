/*
 * Offers what the service reported for one address: a password form, provider buttons, or both,
 * with a note when single sign-on is required. The password goes through the shared form state and
 * form.submitPassword, while a provider is chosen through send.
 */
import { SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ProviderButtons } from "./ProviderButtons.tsx"
import { StepField } from "./StepField.tsx"
import { StepForm } from "./StepForm.tsx"
import { StepHeading } from "./StepHeading.tsx"
import type { StepProps } from "./stepProps.ts"
import { TextButton } from "./TextButton.tsx"

/** The ways in that an address has: a password, a provider, or both. */
export function LoginMethodsStep({ step, view, form, send, start }: StepProps<"login_methods">) {
  const t = useTranslations("desktopAuth")
  const { identifier, passwordAvailable, providers, ssoRequired } = step
  // The address is fixed for this step, so changing it means starting the login again. This line
  // is used as the description with or without a password form.
  const person = (
    <>
      {identifier} <TextButton onClick={() => start("login")}>{t("changeEmail")}</TextButton>
    </>
  )
  // With passwordAvailable false and one provider, the heading stands alone and the button follows
  // without the "or" line. With a password and no providers, ProviderButtons returns null, and its
  // line goes too.
  return (
    <>
      {passwordAvailable ? (
        <StepForm
          view={view}
          title={t("signInTitle")}
          description={person}
          submitLabel={t("signIn")}
          onSubmit={form.submitPassword}
        >
          <StepField
            view={view}
            name="password"
            label={t("password")}
            type="password"
            autoComplete="current-password"
            autoFocus
            value={form.fields.password}
            onChange={(password) => form.change({ password })}
          />
        </StepForm>
      ) : (
        <StepHeading title={t("signInTitle")} description={person} />
      )}
      {ssoRequired && (
        <SivoTypographyP variant="muted" className="mb-4">
          {t("ssoRequired")}
        </SivoTypographyP>
      )}
      <ProviderButtons
        isAlternative={passwordAvailable}
        providers={providers}
        view={view}
        send={send}
      />
    </>
  )
}
