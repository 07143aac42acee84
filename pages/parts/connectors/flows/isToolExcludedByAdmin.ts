import type { ConnectorComputedInfo } from "#shared/records/connectors/Connector.ts"

type ToolConfiguration = ConnectorComputedInfo["adminToolConfigurations"][number]

/** Whether an administrator keeps a tool from being used. An empty list of allowed tools allows all. */
export function isToolExcludedByAdmin(
  toolName: string,
  integrationName: string,
  toolConfiguration: ToolConfiguration | undefined
): boolean {
  if (!toolConfiguration) return false
  const { include = [], exclude = [] } = toolConfiguration
  const variants = getAdminToolNameVariants(toolName, integrationName)
  const isNamed = (name: string) => variants.has(name.toLowerCase())
  return exclude.some(isNamed) || (include.length > 0 && !include.some(isNamed))
}

/** Administrators write a tool's name with its connector's or without: "drive_delete" or "delete". */
function getAdminToolNameVariants(toolName: string, integrationName: string): ReadonlySet<string> {
  const name = toolName.toLowerCase()
  const connector = integrationName.toLowerCase()
  const separators = ["_", ".", ":", "/", "-"]
  const prefix = separators
    .map((separator) => connector + separator)
    .find((p) => name.startsWith(p))
  const ownName = prefix && name.length > prefix.length ? name.slice(prefix.length) : name
  return new Set([name, ownName, ...separators.map((separator) => connector + separator + ownName)])
}
