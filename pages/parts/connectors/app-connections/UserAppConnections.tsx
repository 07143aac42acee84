import { useQuery } from "@tanstack/react-query"
import { useCallback, useMemo, useState, type ReactNode } from "react"
import { useLocale } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { toChatIntegrationInfo } from "../model/chatIntegrationInfo.ts"
import { AppConnectionsProvider } from "./AppConnections.tsx"

/** Where a connector is connected. Without a name, where there are others to find. */
export const getConnectUrl = (dbName: string): string =>
  `/connections/${dbName === "" ? "connector-store" : encodeURIComponent(dbName)}`

/** Knows the user's own connections for all that stands in it. */
export function UserAppConnections({ children }: { readonly children: ReactNode }) {
  const locale = useLocale()
  const [isAsked, setAsked] = useState(false)
  const join = useCallback(() => setAsked(true), [])
  const { data } = useQuery(
    { ...procedureUtils.integrations.listForChat.queryOptions(), enabled: isAsked },
    queryClient
  )
  const connectors = useMemo(
    () => data?.items.map((connector) => toChatIntegrationInfo(connector, locale)) ?? null,
    [data, locale]
  )
  return (
    <AppConnectionsProvider connectors={connectors} connectUrlOf={getConnectUrl} join={join}>
      {children}
    </AppConnectionsProvider>
  )
}
