/*
 * Shows a toast on whether a connector is connected when the address asks for it with a parameter.
 * An effect starts the check, which takes the parameter out of the address, reads the connector
 * anew and judges its state. If that read fails, no toast appears and the error goes to
 * captureException.
 */
import { useEffect, useEffectEvent } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import {
  connectorRead,
  CONNECTION_CHECK_SEARCH_PARAM,
  getConnectorConnectionState
} from "../../../parts/connectors/index.ts"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** After a way that led out of the app: tells once whether the connector is connected now. */
export function useConnectionCheck({ name }: Connector): void {
  const t = useTranslations("Connections.myConnections")
  const { pathname, queryString, replace } = useAppNavigation()
  const isAsked = new URLSearchParams(queryString).get(CONNECTION_CHECK_SEARCH_PARAM) === "true"

  // As an effect event it sees the current address and texts without being a dependency, so the
  // effect runs again only when isAsked changes.
  const check = useEffectEvent(async () => {
    const params = new URLSearchParams(queryString)
    params.delete(CONNECTION_CHECK_SEARCH_PARAM)
    // Comes before the read, so that a reload meanwhile does not ask again. Other parameters stay,
    // and the question mark goes when none are left.
    replace(params.size > 0 ? `${pathname}?${params}` : pathname)
    // What the page has may be from before.
    const read = { ...connectorRead(procedureUtils, name), staleTime: 0 }
    const connector = await queryClient.fetchQuery(read)
    if (getConnectorConnectionState(connector) === "connected") {
      toast.success(t("connectionSuccess"))
      return
    }
    toast.error({
      title: t("connectionError.title"),
      description: t("connectionError.description")
    })
  })
  useEffect(() => {
    if (isAsked) check().catch(captureException)
  }, [isAsked])
}
