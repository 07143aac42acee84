/*
 * Shows what a dialog says and offers while one connector is being connected. The connector's
 * supported auth methods decide the flow: with "credentials_setup" CredentialsForm takes over,
 * while "oauth" and "no_auth" get a button that runs the connect mutation handed in by the parent.
 * The outcome is read from the connector list and the sign-in state, and an effect reports the
 * connection once both allow it.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  SivoAlert,
  SivoButton,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoLoader,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { useConnectorSignInState } from "../flows/connectorSignIns.ts"
import { getConnectorConnectionState } from "../model/connectorStatus.ts"
import { getLocalizedConnectorName } from "../model/connectorTexts.ts"
import { CredentialsForm } from "./CredentialsForm.tsx"
import type { useConnect } from "./useConnect.ts"

export interface ConnectionProps {
  readonly connector: Connector
  readonly connect: ReturnType<typeof useConnect>
  readonly onConnected: () => void
  readonly onClose: () => void
}

/** In a dialog: how a connector is connected that is not, or not any more. */
export function Connection({ connector: given, connect, onConnected, onClose }: ConnectionProps) {
  const t = useTranslations("Connections.myConnections.MCPConnectionModal")
  const { data } = useQuery(procedureUtils.integrations.listForChat.queryOptions())
  // Prefers the listed copy, because invalidating the list refreshes it while the given one stays
  // as the parent holds it. The given one serves while the list loads or when it lacks that id.
  const connector = data?.items.find(({ id }) => id === given.id) ?? given
  const flow = getConnectorAuthFlow(connector.supported_auth_methods)
  const state = getConnectorConnectionState(connector)
  const signIn = useConnectorSignInState(connector.id)
  const name = { connector: getLocalizedConnectorName(connector, useLocale()) }

  // Signed in in the browser, or in another window. One that was connected before has to be again.
  const hasConnected = connect.isSuccess && (flow !== "oauth" || signIn === "done")
  // Reads the given connector, as the listed copy may itself turn connected while this is open.
  const wasConnected = getConnectorConnectionState(given) === "connected"
  // Given as "needs_connection", it is over as soon as the list says "connected", even without a
  // click here. Given as "connected", it also takes a successful mutation and, for "oauth", a
  // sign-in that is "done"; otherwise the dialog would close on opening.
  const isOver = state === "connected" && (hasConnected || !wasConnected)
  const tellConnected = useSivoStableCallback(onConnected)
  // ConnectorDialog passes a new onConnected on each render, so the effect depends on
  // tellConnected instead.
  useEffect(() => {
    if (isOver) tellConnected()
  }, [isOver, tellConnected])

  // While the mutation is pending, the button's loader shows instead of the waiting line.
  const isWaiting = flow === "oauth" && signIn === "waiting" && !connect.isPending
  const canConnect = flow === "oauth" || flow === "no_auth"
  return (
    <>
      <SivoDialogTitle className="wrap-anywhere">
        {t(state === "invalid_credentials" ? "title_again" : "title", name)}
      </SivoDialogTitle>
      <SivoDialogDescription className="wrap-anywhere">
        {state === "invalid_credentials" && `${t("again")} `}
        {t(flow === "credentials_setup" ? "credentials" : flow, name)}
      </SivoDialogDescription>
      {connect.isError ? (
        <SivoAlert status="danger" title={t("not_reached", name)} className="wrap-anywhere" />
      ) : isWaiting ? (
        <p role="status" className="flex items-center gap-2 wrap-anywhere">
          <SivoLoader size="sm" aria-hidden />
          {t("oauth_waiting", name)}
        </p>
      ) : (
        signIn === "failed" && <SivoAlert status="danger" title={t("oauth_failed")} />
      )}
      {flow === "credentials_setup" ? (
        <CredentialsForm connector={connector} onConnected={onConnected} onClose={onClose} />
      ) : (
        <SivoDialogFooter>
          <SivoButton variant="secondary" onClick={onClose}>
            {t(canConnect ? "cancel" : "close")}
          </SivoButton>
          {canConnect && (
            <SivoButton
              variant={isWaiting ? "secondary" : "primary"}
              isLoading={connect.isPending}
              onClick={() => connect.mutate(connector)}
            >
              {t(flow === "no_auth" ? "connect" : isWaiting ? "open_again" : "sign_in")}
            </SivoButton>
          )}
        </SivoDialogFooter>
      )}
    </>
  )
}
