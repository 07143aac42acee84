/*
 * Reads connectors and a draft from the address of a new chat and puts them into the composer,
 * without sending anything. The effect starts `begin`, which first cleans the address, then adds
 * the draft, and last loads the list of connectors to choose from. It draws nothing itself.
 */
import type { Connector } from "#shared/connectors/Connector.ts"
import { useEffect, useEffectEvent } from "react"
import { getLocalizedConnectorName } from "../../connectors/index.ts"
import { useLocale } from "../../i18n/index.ts"
import { useAppNavigation } from "../../navigation/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { captureException } from "../../telemetry/index.ts"
import { useChatComposer } from "../composer/form/ChatInputContext.ts"
import type { ChosenItem } from "../composer/input-data/ChatInputRecord.ts"

/** In the composer of a new chat: puts in what the address asks for, which the user then sends. */
export function StartByLink() {
  const composer = useChatComposer()
  const locale = useLocale()
  const { pathname, queryString, replace } = useAppNavigation()

  // As an effect event it sees the current address, language and composer without these becoming
  // dependencies, so a change of language does not start it again.
  const begin = useEffectEvent(async (ids: readonly string[], draft: string | null) => {
    // Other parameters are kept: `?draft=Hi&integrations=a&x=1` becomes `?x=1`.
    const params = new URLSearchParams(queryString)
    params.delete("integrations")
    params.delete("draft")
    // A later visit of the page begins with nothing.
    replace(params.size > 0 ? `${pathname}?${params}` : pathname)
    // Comes before the wait for the connectors, so the draft is there at once and stays even if
    // loading them fails.
    if (draft) composer.putBefore({ message: [{ type: "text", content: draft }] })
    const { items } = await queryClient.ensureQueryData(
      procedureUtils.integrations.listForChat.queryOptions()
    )
    // Ids that are unknown, or whose connector cannot be called from a chat, are passed over
    // without a message.
    const chosen = items.filter(
      ({ id, computedInfo }) => computedInfo.canCallConnector && ids.includes(id)
    )
    // Leaves the composer's own choice of connectors alone when none was found.
    if (chosen.length === 0) return
    const choose = (connector: Connector): ChosenItem => ({
      id: connector.id,
      name: getLocalizedConnectorName(connector, locale),
      ...(connector.icon_url && { iconUrl: connector.icon_url })
    })
    composer.setValues({
      connectors: chosen.map(choose)
    })
  })
  const search = new URLSearchParams(queryString)
  // Takes repeated parameters as well as lists: `integrations=a,b&integrations=c` gives "a,b,c". A
  // string stays equal between renders, while a new array would start the effect each time.
  const integrations = search.getAll("integrations").join(",")
  const draft = search.get("draft")
  useEffect(() => {
    // Also ends the run that follows when `begin` has removed the parameters from the address.
    if (integrations === "") return
    begin(integrations.split(","), draft).catch(captureException)
  }, [integrations, draft])
  return null
}
