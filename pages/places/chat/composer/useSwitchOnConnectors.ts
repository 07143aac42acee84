import { useQuery } from "@tanstack/react-query"
import { useEffect, useEffectEvent, useRef } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { getLocalizedConnectorName } from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useChatComposer, type ChosenItem } from "../../../talk/composer/index.ts"

/** In a composer: adds these connectors to the chosen ones, once it is known which of them can be called. */
export function useSwitchOnConnectors(ids: readonly string[]): void {
  const composer = useChatComposer()
  const locale = useLocale()
  const { data, isFetching } = useQuery(
    procedureUtils.integrations.listForChat.queryOptions(undefined, {
      enabled: ids.length > 0,
      staleTime: 60_000
    }),
    queryClient
  )
  // An older list may not know of a connection that was just made.
  const items = isFetching ? undefined : data?.items
  const done = useRef<readonly string[]>(null)
  const switchOn = useEffectEvent((items: readonly Connector[]) => {
    // From now on, only the user chooses.
    if (done.current === ids) return
    done.current = ids
    const chosen = composer.getValues().connectors
    const missing = new Set(ids)
    for (const { id } of chosen) missing.delete(id)
    const added = items.filter(
      ({ id, computedInfo }) => computedInfo.canCallConnector && missing.has(id)
    )
    if (added.length === 0) return
    const choose = (connector: Connector): ChosenItem => ({
      id: connector.id,
      name: getLocalizedConnectorName(connector, locale),
      ...(connector.icon_url && { iconUrl: connector.icon_url })
    })
    composer.setValues({ connectors: [...chosen, ...added.map(choose)] })
  })
  useEffect(() => {
    if (items && ids.length > 0) switchOn(items)
  }, [items, ids])
}
