/*
 * Picks the input for one credential field and hands the form's registration on to it.
 */
import type { UseFormRegisterReturn } from "react-hook-form"
import { SivoInput, SivoTextarea } from "../../../base/design-system/index.ts"
import type { CredentialField } from "../model/credentialFields.ts"
import { SecretInput } from "./SecretInput.tsx"

interface CredentialInputProps extends UseFormRegisterReturn {
  readonly field: Pick<CredentialField, "isSecret" | "multiline">
  readonly autoFocus: boolean
}

/** Takes one of the values that a connector's server wants to know. */
export function CredentialInput({
  field: { isSecret, multiline },
  ...input
}: CredentialInputProps) {
  // Comes before the secret check, so a field that is both multiline and secret gets the textarea:
  // a password input holds a single line.
  if (multiline) return <SivoTextarea {...input} rows={4} dir="ltr" spellCheck={false} />
  if (isSecret) return <SecretInput {...input} />
  return <SivoInput {...input} dir="ltr" spellCheck={false} />
}
