import { useMutation } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { useConnectorOAuthRedirect, useStartOAuth } from "../../../../parts/connectors/index.ts"
import { queryClient } from "../../../../service/query/index.ts"

/**
 * Sends the user to the browser to sign in to a provider. `onLeave` has time to keep what the user comes
 * back to.
 */
export function useConnectGitProvider(onLeave: () => Promise<void>) {
  const { buildAppUrl, openAuthUrl } = useConnectorOAuthRedirect()
  const { mutateAsync: startOAuth } = useStartOAuth()
  return useMutation(
    {
      async mutationFn({ id, name }: Pick<Connector, "id" | "name">) {
        const appUrl = buildAppUrl(location.href, name)
        const { authUrl } = await startOAuth({ integrationId: id, appUrl })
        await onLeave()
        await openAuthUrl(authUrl)
      }
    },
    queryClient
  )
}
