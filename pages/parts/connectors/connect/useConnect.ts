import { useMutation } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useConnectWithoutAuth } from "../data/connectionMutations.ts"
import { addDefaultIntegration } from "../data/defaultIntegrations.ts"
import { useConnectorSignIn } from "../flows/useConnectorSignIn.ts"
import { getConnectorConnectionState } from "../model/connectorStatus.ts"

/**
 * Connects a connector at once, or sends the user to sign in to it. What has to be typed for it, a
 * `ConnectionDialog` asks. `returnUrl` is where the user goes on afterwards; here when absent.
 */
export function useConnect(returnUrl?: string) {
  const t = useTranslations("Connections.myConnections")
  const signIn = useConnectorSignIn()
  const { mutateAsync: connectWithoutAuth } = useConnectWithoutAuth()
  return useMutation({
    async mutationFn(connector: Connector) {
      trackConnect(connector)
      addDefaultIntegration(connector.id)
      const flow = getConnectorAuthFlow(connector.supported_auth_methods)
      if (flow === "oauth") await signIn({ connector, returnUrl })
      if (flow === "no_auth") {
        await connectWithoutAuth({ integrationId: connector.id })
        toast.success(t("connectionSuccess"))
      }
    }
  })
}

export function trackConnect(connector: Connector): void {
  const isAgain = getConnectorConnectionState(connector) !== "needs_connection"
  track(
    isAgain ? TrackingEventName.INTEGRATIONS_RECONNECT : TrackingEventName.INTEGRATIONS_CONNECT,
    { integrationId: connector.id, integrationName: connector.name }
  )
}
