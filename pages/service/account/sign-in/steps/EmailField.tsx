/*
 * Asks for the e-mail address on behalf of the identifier and registration steps, with the shared
 * form state holding what is typed.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { FormView, SignInForm } from "../useSignInForm.ts"
import { StepField } from "./StepField.tsx"

export interface EmailFieldProps {
  readonly view: FormView
  readonly form: SignInForm
  /** The identity service's name for it. */
  readonly name: string
}

/**
 * The name decides which complaints appear here; the value is in fields.identifier under either
 * name.
 */
export function EmailField({ view, form: { fields, change }, name }: EmailFieldProps) {
  const t = useTranslations("desktopAuth")
  return (
    <StepField
      view={view}
      name={name}
      label={t("email")}
      type="email"
      autoComplete="username"
      autoFocus
      value={fields.identifier}
      onChange={(identifier) => change({ identifier })}
    />
  )
}
