/** No command is called so. */
export const ENTITY_VALUE_PREFIX = "entity:"

export interface EntityValue {
  /** Its name. */
  readonly source: string
  /** Something that was found, or a row below what was found. */
  readonly kind: "result" | "footer"
}

export const entityResultValue = (source: string, id: string): string =>
  `${ENTITY_VALUE_PREFIX}${source}:result:${id}`

export const entityFooterValue = (source: string, name: string): string =>
  `${ENTITY_VALUE_PREFIX}${source}:footer:${name}`

export function parseEntityValue(value: string): EntityValue | undefined {
  if (!value.startsWith(ENTITY_VALUE_PREFIX)) return undefined
  const [source = "", kind] = value.slice(ENTITY_VALUE_PREFIX.length).split(":", 2)
  return kind === "result" || kind === "footer" ? { source, kind } : undefined
}
