/*
 * Gives a connector's page its ways to connect, to renew, add and edit credentials, and the one
 * dialog that they may need. The question state decides which dialog is open, if any. For a new
 * connection, buildConnectorConnectHandler gets three ways to choose from: the default connection,
 * an OAuth sign-in or a dialog. Sign-ins share one mutation, also those started in the credential
 * dialog, so isConnecting covers them and their failures end in the same toast.
 */
import { useMutation } from "@tanstack/react-query"
import { useState, type ReactNode } from "react"
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { ConnectionCredential, Connector } from "#shared/records/connectors/Connector.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ConnectorDialog,
  useConnect,
  addDefaultIntegration,
  useConnectorSignIn
} from "../../../parts/connectors/index.ts"
import { AddCredentialDialog } from "./add-credential/AddCredentialDialog.tsx"
import { useGetCredentialTitle } from "./connections/credentialLabels.ts"
import { buildConnectorConnectHandler } from "./header/buildConnectorConnectHandler.ts"

/** What the user is asked: how to connect, for another credential, or for one again. */
type Question = "connect" | "add" | ConnectionCredential

export interface Connections {
  readonly connect: () => void
  /** Renews the credential that its server no longer takes. */
  readonly reconnect: () => void
  readonly isConnecting: boolean
  /** Absent where one credential is all that there can be. */
  readonly add: (() => void) | undefined
  readonly edit: (credential: ConnectionCredential) => void
  readonly signInAgain: (credential: ConnectionCredential) => void
  /** Stands anywhere on the page. */
  readonly dialog: ReactNode
}

/** The ways to connect a connector from its page. */
export function useConnections(connector: Connector, displayName: string): Connections {
  const t = useTranslations("Shared.connectors.detail")
  const [question, setQuestion] = useState<Question | null>(null)
  const getTitle = useGetCredentialTitle()
  const onError = () => void toast.error(t("connectFailed", { connector: displayName }))
  const connectDefault = useConnect()
  const startSignIn = useConnectorSignIn()
  const signIn = useMutation({
    mutationFn: (credential: { readonly name: string; readonly title: string }) =>
      startSignIn({ connector, credential }),
    onError
  })
  const isConnecting = connectDefault.isPending || signIn.isPending
  const { hasCredentials } = connector.computedInfo
  const flow = getConnectorAuthFlow(connector.supported_auth_methods)
  const close = () => setQuestion(null)
  const startConnecting = buildConnectorConnectHandler({
    connector,
    connectorDisplayName: displayName,
    isConnecting,
    onConnectDefault: () => connectDefault.mutate(connector, { onError }),
    onOAuthConnect: signIn.mutate,
    // With credentials already there the dialog adds another one; without them it is the dialog
    // for a first connection.
    onOpenDialog: () => setQuestion(hasCredentials ? "add" : "connect")
  })
  // The default integration is added before connecting starts, whichever way is then taken.
  const connect = (): void => {
    addDefaultIntegration(connector.id)
    startConnecting()
  }
  const signInAgain = (credential: ConnectionCredential) =>
    signIn.mutate({ name: credential.name, title: getTitle(credential) })
  return {
    isConnecting,
    connect,
    reconnect() {
      // Only an explicit false in is_own rules a credential out; one that does not say whose it is
      // counts as the user's own.
      const refused = connector.connection_credentials.filter(
        (other) => other.is_refused && other.is_own !== false
      )
      // The default goes first. If A and B are refused and B is the default, B is renewed; if
      // neither is, A is, as the first in the list.
      const credential = refused.find((other) => other.is_default) ?? refused[0]
      // With nothing refused this is an ordinary connect. Otherwise OAuth signs in again under the
      // credential's own name, and other flows open the dialog for that credential.
      if (!credential) connect()
      else if (flow === "oauth") signInAgain(credential)
      else setQuestion(credential)
    },
    add: flow === "oauth" || flow === "credentials_setup" ? () => setQuestion("add") : undefined,
    edit: setQuestion,
    signInAgain,
    dialog:
      question === "connect" ? (
        <ConnectorDialog connector={connector} onClose={close} />
      ) : (
        question && (
          <AddCredentialDialog
            connector={connector}
            credential={question === "add" ? null : question}
            onSignIn={signIn.mutate}
            onClose={close}
          />
        )
      )
  }
}
