import { createContext, useContext, useEffect, useEffectEvent } from "react"
import type { ConnectorAuthResult } from "#shared/records/connectors/ConnectorAuthResult.ts"
import { desktopApi } from "../../../../base/desktop-api/index.ts"

type Listen = (result: ConnectorAuthResult) => void

/**
 * Subscribes to the ends of sign-ins in the browser. Any website can open the link that tells one, so
 * whoever hears of it asks the service.
 */
export const ConnectorAuthReturnContext = createContext<(listener: Listen) => () => void>(
  desktopApi?.onConnectorAuthResult ?? (() => () => {})
)

export function useConnectorFlowEndListener(onEnd: Listen): void {
  const subscribe = useContext(ConnectorAuthReturnContext)
  const tell = useEffectEvent(onEnd)
  useEffect(() => subscribe((result) => tell(result)), [subscribe])
}

/** Hears only of those that say how they went. */
export function useConnectorAuthReturn(
  onReturn: (result: Exclude<ConnectorAuthResult, { readonly outcome: "none" }>) => void
): void {
  useConnectorFlowEndListener((result) => {
    if (result.outcome !== "none") onReturn(result)
  })
}
