import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  ConnectorTemplateTag,
  type StoreIntegration
} from "#shared/records/connectors/StoreIntegration.ts"

export const POPULAR_CATEGORY = "popular"
/** Of connectors that were made of no template. */
export const CUSTOM_CATEGORY = "custom"

export type ConnectorCategory =
  | typeof POPULAR_CATEGORY
  | typeof CUSTOM_CATEGORY
  | ConnectorTemplateTag

/** In which lists and filters show them. */
export const CATEGORY_ORDER: readonly ConnectorCategory[] = [
  POPULAR_CATEGORY,
  ...Object.values(ConnectorTemplateTag),
  CUSTOM_CATEGORY
]

export type TemplatesById = ReadonlyMap<string, StoreIntegration>

/** Under which categories a connector is listed. */
export function getConnectorCategories(
  { template_ref, computedInfo }: Pick<Connector, "template_ref" | "computedInfo">,
  templatesById: TemplatesById
): readonly ConnectorCategory[] {
  const template = template_ref === undefined ? undefined : templatesById.get(template_ref)
  const isPopular = computedInfo.isFeaturedConnector || template?.is_popular === true
  const popular = isPopular ? ([POPULAR_CATEGORY] as const) : []
  if (template_ref === undefined) return isPopular ? popular : [CUSTOM_CATEGORY]
  const tags = template?.tags ?? []
  return [...popular, ...(tags.length > 0 ? tags : [ConnectorTemplateTag.Other])]
}

/** Those in which there is a connector, in their fixed order. */
export function getAvailableConnectorCategories(
  connectors: readonly Connector[],
  templatesById: TemplatesById
): readonly ConnectorCategory[] {
  const found = new Set(
    connectors.flatMap((connector) => getConnectorCategories(connector, templatesById))
  )
  return CATEGORY_ORDER.filter((category) => found.has(category))
}
