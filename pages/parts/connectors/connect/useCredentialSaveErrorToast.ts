import { TRPCClientError } from "@trpc/client"
import { CREDENTIALS_REJECTED } from "#shared/records/connectors/credentialFields.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Says why a credential was not saved: its server refuses it, or something else went wrong. */
export function useCredentialSaveErrorToast(): (error: unknown, fallbackMessage: string) => void {
  const t = useTranslations("Shared.connectors.credentials.add")
  return (error, fallbackMessage) => {
    const isRejected = error instanceof TRPCClientError && error.message === CREDENTIALS_REJECTED
    toast.error(isRejected ? t("credentialsRejectedError") : fallbackMessage)
  }
}
