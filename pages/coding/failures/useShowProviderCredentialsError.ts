import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { hasReason, readRefusal } from "./getSessionLoadFailure.ts"

export interface MissingProviderCredentials {
  /** Of the model. */
  readonly provider: string
  /** Where the agent looks for the key. */
  readonly envKey: string
}

export function getMissingProviderCredentials(
  error: unknown
): MissingProviderCredentials | undefined {
  const { provider, envKey } = readRefusal(error)
  return hasReason(error, "provider_key_missing") &&
    typeof provider === "string" &&
    typeof envKey === "string"
    ? { provider, envKey }
    : undefined
}

/** Gives a function that says which key is missing. False when the error is about something else. */
export function useShowProviderCredentialsError(): (error: unknown) => boolean {
  const t = useTranslations("Code.session")
  return (error) => {
    const missing = getMissingProviderCredentials(error)
    if (missing) toast.error(t("provider_credentials_missing_error", { ...missing }))
    return missing !== undefined
  }
}
