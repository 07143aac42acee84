import type { Connector } from "#shared/connectors/Connector.ts"
import { useStartOAuth } from "../data/connectionMutations.ts"
import { noteConnectorSignIn } from "./connectorSignIns.ts"
import { useConnectorOAuthRedirect } from "./useConnectorOAuthRedirect.ts"

interface SignInStart {
  readonly connector: Pick<Connector, "id" | "name">
  /** What the sign-in brings, or renews; the connector's only one when absent. */
  readonly credential?: { readonly name: string; readonly title: string }
  /** Where the user goes on afterwards; here when absent. */
  readonly returnUrl?: string
}

/** Sends the user to the browser to sign in to a connector. `confirmConnectorSignIn` hears the end. */
export function useConnectorSignIn(): (start: SignInStart) => Promise<void> {
  const { buildAppUrl, openAuthUrl } = useConnectorOAuthRedirect()
  const { mutateAsync: startOAuth } = useStartOAuth()
  return async ({ connector: { id, name }, credential, returnUrl = location.href }) => {
    const { authUrl } = await startOAuth({
      integrationId: id,
      appUrl: buildAppUrl(returnUrl, name),
      ...(credential && { credential })
    })
    noteConnectorSignIn(id)
    await openAuthUrl(authUrl)
  }
}
