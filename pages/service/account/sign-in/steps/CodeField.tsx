/*
 * Asks for a one-time code and keeps it in the shared form state under "code", whichever of the
 * three names the identity service uses.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { FormView, SignInForm } from "../useSignInForm.ts"
import { StepField } from "./StepField.tsx"

export interface CodeFieldProps {
  readonly view: FormView
  readonly form: SignInForm
  /** The identity service's name for it. */
  readonly name: "code" | "totp_code" | "lookup_secret"
}

export function CodeField({ view, form: { fields, change }, name }: CodeFieldProps) {
  const t = useTranslations("desktopAuth")
  // Backup codes may hold letters, as "a1b2" does, so they need the full keyboard.
  const isBackupCode = name === "lookup_secret"
  // A changed key makes React mount a new input, so autoFocus works again after a switch of
  // method.
  return (
    <StepField
      key={name}
      view={view}
      name={name}
      label={t(isBackupCode ? "backupCode" : "code")}
      inputMode={isBackupCode ? "text" : "numeric"}
      autoComplete="one-time-code"
      autoFocus
      value={fields.code}
      onChange={(code) => change({ code })}
    />
  )
}
