import type { Connector } from "#shared/records/connectors/Connector.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useStartOAuth } from "../data/connectionMutations.ts"
import { dropConnectorSignIn, noteConnectorSignIn } from "./connectorSignIns.ts"
import { useConnectorOAuthRedirect } from "./useConnectorOAuthRedirect.ts"

interface SignInStart {
  readonly connector: Pick<Connector, "id" | "name">
  /** What the sign-in brings, or renews; the connector's only one when absent. */
  readonly credential?: { readonly name: string; readonly title: string }
  /** Where the user goes on afterwards; here when absent. */
  readonly returnUrl?: string | undefined
}

/**
 * Sends the user to the browser to sign in to a connector. `useConnectorSignIns` tells how it goes,
 * and a toast how it ended.
 */
export function useConnectorSignIn(): (start: SignInStart) => Promise<void> {
  const t = useTranslations("Connections.myConnections")
  const { buildAppUrl, openAuthUrl } = useConnectorOAuthRedirect()
  const { mutateAsync: startOAuth } = useStartOAuth()
  return async ({ connector: { id, name }, credential, returnUrl = location.href }) => {
    const { authUrl } = await startOAuth({
      integrationId: id,
      appUrl: buildAppUrl(returnUrl, name),
      ...(credential && { credential })
    })
    noteConnectorSignIn(id, (end) => {
      if (end === "success") toast.success(t("connectionSuccess"))
      else {
        toast.error({
          title: t("connectionError.title"),
          description: t("connectionError.description")
        })
      }
    })
    try {
      await openAuthUrl(authUrl)
    } catch (error) {
      dropConnectorSignIn(id)
      throw error
    }
  }
}
