import { useLocale } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getLocalizedConnectorName } from "../model/connectorTexts.ts"
import { connectorsRead } from "./connectorReads.ts"

/** Whether the user sees a connector of that name already: nobody could tell the two apart. */
export function useIsConnectorNameTaken(): (name: string) => Promise<boolean> {
  const locale = useLocale()
  const normalize = (name: string) => name.trim().toLocaleLowerCase(locale)
  return async (name) => {
    const connectors = await queryClient.fetchQuery(connectorsRead(procedureUtils))
    return connectors.some(
      (connector) => normalize(getLocalizedConnectorName(connector, locale)) === normalize(name)
    )
  }
}
