/*
 * Draws the form for the code that went to an address. Submitting goes through the form, which
 * answers only while the attempt still shows one, whereas a resend goes straight to `send` with
 * the attempt's id. Starting again drops this step for a new login.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import { CodeField } from "./CodeField.tsx"
import { StepForm } from "./StepForm.tsx"
import type { StepProps } from "./stepProps.ts"
import { TextButton } from "./TextButton.tsx"

/** Proves an address by the code that was sent there. */
export function VerificationStep({ step, view, form, send, start }: StepProps<"verification">) {
  const t = useTranslations("desktopAuth")
  const { attemptId } = view
  // A step may come without an address; the text then gets the word "none" in its place.
  return (
    <>
      <StepForm
        view={view}
        title={t("verificationTitle")}
        description={t("verificationDescription", { email: step.email ?? "none" })}
        submitLabel={t("verify")}
        onSubmit={form.submitVerification}
      >
        <CodeField view={view} form={form} name="code" />
      </StepForm>
      <div className="mt-6 flex flex-wrap gap-x-4 gap-y-2 text-ui-md">
        <TextButton onClick={() => send({ type: "resend_verification", attemptId })}>
          {t("resendCode")}
        </TextButton>
        <TextButton onClick={() => start("login")}>{t("startAgain")}</TextButton>
      </div>
    </>
  )
}
