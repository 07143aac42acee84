import type { ConnectionCredential } from "#shared/records/connectors/Connector.ts"
import { DEFAULT_CREDENTIALS_NAME } from "#shared/records/connectors/credentialFields.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

/** Whose a credential is. Nobody is told of the system's own. */
export function useGetScopeOriginLabel(): (scope: ConnectionCredential["scope"]) => string {
  const t = useTranslations("Shared")
  return (scope) => {
    switch (scope) {
      case "User":
        return t("connectors.credentials.scopeOrigin.user")
      case "Workspace":
        return t("connectors.credentials.scopeOrigin.workspace")
      case "Org":
        return t("connectors.credentials.scopeOrigin.org")
      default:
        return ""
    }
  }
}

/** What people call a credential. The one that was made without a name has only its record's. */
export function useGetCredentialTitle(): (credential: ConnectionCredential) => string {
  const t = useTranslations("Shared.connectors.credentials")
  return ({ name, title }) =>
    (title === DEFAULT_CREDENTIALS_NAME ? "" : title) ||
    (name === DEFAULT_CREDENTIALS_NAME ? t("unnamed") : name)
}
