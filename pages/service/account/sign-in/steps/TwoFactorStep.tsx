/*
 * Draws the second-factor form of a sign-in. The method held in the shared form fields picks the
 * description, the name of the code field and the text of the link that changes methods.
 * Submitting goes through the form, which sends that same method along with the code.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import { CodeField } from "./CodeField.tsx"
import { StepForm } from "./StepForm.tsx"
import type { StepProps } from "./stepProps.ts"
import { TextButton } from "./TextButton.tsx"

export function TwoFactorStep({ step, view, form, start }: StepProps<"two_factor">) {
  const t = useTranslations("desktopAuth")
  const isTotp = form.fields.twoFactorMethod === "totp"
  // The method not in use. Its link appears only if the step lists it, and following it empties
  // the code, which was typed for the first method.
  const other = isTotp ? "backup_code" : "totp"
  return (
    <>
      <StepForm
        view={view}
        title={t("twoFactorTitle")}
        description={t(isTotp ? "totpDescription" : "backupCodeDescription")}
        submitLabel={t("verify")}
        onSubmit={form.submitTwoFactor}
      >
        <CodeField view={view} form={form} name={isTotp ? "totp_code" : "lookup_secret"} />
      </StepForm>
      <div className="mt-6 flex flex-wrap gap-x-4 gap-y-2 text-ui-md">
        {step.methods.includes(other) && (
          <TextButton onClick={() => form.change({ twoFactorMethod: other, code: "" })}>
            {t(isTotp ? "useBackupCode" : "useTotp")}
          </TextButton>
        )}
        <TextButton onClick={() => start("login")}>{t("startAgain")}</TextButton>
      </div>
    </>
  )
}
