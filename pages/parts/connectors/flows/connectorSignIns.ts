import { useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ConnectorAuthResult } from "#shared/records/connectors/ConnectorAuthResult.ts"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { invalidateConnector, invalidateConnectorLists } from "../data/connectorReads.ts"
import { getConnectorStatus } from "../model/connectorStatus.ts"

/** How the user's newest sign-in to a connector goes, in the browser. */
export type ConnectorSignInState = "waiting" | "failed" | "done"

type SignInEnd = Exclude<ConnectorAuthResult["outcome"], "none">

interface SignIn {
  readonly state: ConnectorSignInState
  /** Tells the user, wherever they are by then. */
  readonly onEnd: (end: SignInEnd) => void
}

/** By the connector's id. Each change makes another. */
let signIns: ReadonlyMap<string, SignIn> = new Map()
const listeners = new Listeners()
keepForAccount({ reset: () => (signIns = new Map()) })
desktopApi?.onConnectorAuthResult((result) => {
  confirmConnectorSignIn(result).catch((error: unknown) => {
    captureException(error)
    // They say how it stands as soon as the service answers again.
    void invalidateConnectorLists()
  })
})

export const noteConnectorSignIn = (connectorId: string, onEnd: SignIn["onEnd"] = () => {}): void =>
  change(connectorId, { state: "waiting", onEnd })

export const dropConnectorSignIn = (connectorId: string): void => change(connectorId, null)

/** Null when there has been none. */
export const useConnectorSignInState = (connectorId: string): ConnectorSignInState | null =>
  useConnectorSignIns()(connectorId)

/** For several connectors, by their ids. */
export function useConnectorSignIns(): (connectorId: string) => ConnectorSignInState | null {
  const current = useSyncExternalStore(listeners.subscribe, () => signIns)
  return (connectorId) => current.get(connectorId)?.state ?? null
}

/**
 * How a sign-in ended that this page has begun. Any website can open a link that claims it, so the
 * service has the last word, and each end counts once.
 */
export async function confirmConnectorSignIn(
  result: ConnectorAuthResult
): Promise<ConnectorAuthResult["outcome"]> {
  if (result.outcome === "none") return "none"
  const { outcome, connectorId } = result
  const stateNow = () => signIns.get(connectorId)?.state ?? "done"
  if (stateNow() === "done") return "none"
  // The user may try again on the same page of the browser.
  if (outcome === "error") return stateNow() === "waiting" ? end(connectorId, outcome) : "none"
  const { integrations } = procedureUtils
  const connectors = await queryClient.fetchQuery(
    integrations.connectorIntegrationsWithCredentialStatus.queryOptions(undefined, { staleTime: 0 })
  )
  const connector = connectors.find(({ id }) => id === connectorId)
  const isConnected = connector && getConnectorStatus(connector.computedInfo) === "connected"
  if (!isConnected || stateNow() === "done") return "none"
  void invalidateConnector(connectorId)
  desktopApi?.reportConnectorsChanged()
  return end(connectorId, outcome)
}

function end(connectorId: string, outcome: SignInEnd): SignInEnd {
  const signIn = signIns.get(connectorId)
  if (signIn) {
    change(connectorId, { ...signIn, state: outcome === "success" ? "done" : "failed" })
    signIn.onEnd(outcome)
  }
  return outcome
}

function change(connectorId: string, signIn: SignIn | null): void {
  const others = [...signIns].filter(([id]) => id !== connectorId)
  signIns = new Map(signIn ? [...others, [connectorId, signIn]] : others)
  listeners.tell()
}
