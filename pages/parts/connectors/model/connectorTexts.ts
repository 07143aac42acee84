import type { Connector } from "#shared/records/connectors/Connector.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"

type TextField = "name" | "description"

/** By the code of the language. There is always English. */
export type ConnectorLocaleMap = Readonly<Record<string, string>> & { readonly en: string }

/** What a connector is called in each language. Its creator's own title holds for all of them. */
export function getConnectorLocaleMap(connector: Connector, field: TextField): ConnectorLocaleMap {
  if (connector.title) return { en: connector.title }
  const texts = cardTexts(connector, field) ?? connector.locale?.[field]
  const fallback = field === "name" ? toTitleCase(connector.name) : (connector.description ?? "")
  return { ...texts, en: texts?.["en"] || fallback }
}

export function getLocalizedConnectorName(connector: Connector, locale: string): string {
  const names = getConnectorLocaleMap(connector, "name")
  return names[locale] || names.en
}

export function getLocalizedConnectorDescription(connector: Connector, locale: string): string {
  const ofCard = cardTexts(connector, "description")
  const own = connector.locale?.description
  return (
    ofCard?.[locale] ||
    ofCard?.["en"] ||
    own?.[locale] ||
    own?.["en"] ||
    connector.description ||
    ""
  )
}

const cardTexts = ({ server_card }: Connector, field: TextField) =>
  server_card?.meta.aiQuorvelMevrin?.locale?.[field]
