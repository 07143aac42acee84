import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { isToolExcludedByAdmin } from "../connectors/index.ts"
import {
  OPEN_IN_APP_STORAGE_CONFIGS,
  type StorageConfig,
  type StorageName
} from "./storageConfigs.ts"

export interface ConnectorTool {
  readonly name: string
  /** A JSON Schema. */
  readonly inputSchema?: { readonly properties?: Readonly<Record<string, unknown>> | undefined }
}

/** A connector, as far as uploads ask about it. */
export type UploadConnector = Pick<Connector, "id" | "name"> & {
  readonly computedInfo: Pick<
    Connector["computedInfo"],
    "canCallConnector" | "adminToolConfigurations"
  >
}

export type UploadIntegration<Integration> =
  | { readonly type: "unavailable" }
  | { readonly type: "needs_connection"; readonly integration: Integration }
  | {
      readonly type: "ready"
      readonly integration: Integration
      /** Undefined where there is no limit. */
      readonly maxBase64Length: number | undefined
    }

/** By which connector a file gets into a storage service, if it can. */
export async function resolveUploadIntegration<Integration extends UploadConnector>(
  storage: StorageName,
  integrations: readonly Integration[],
  fetchTools: (integrationId: string) => Promise<readonly ConnectorTool[]>
): Promise<UploadIntegration<Integration>> {
  const integration = integrations.find(({ name }) => name === storage)
  if (!integration || isUploadExcludedByAdmin(storage, integration)) return { type: "unavailable" }
  if (!integration.computedInfo.canCallConnector) return { type: "needs_connection", integration }
  const tools = await fetchTools(integration.id)
  return findUploadTool(storage, tools)
    ? { type: "ready", integration, maxBase64Length: getUploadMaxBase64Length(storage, tools) }
    : { type: "unavailable" }
}

/** A tool can lower the limit of its storage, never raise it. */
export function getUploadMaxBase64Length(
  storage: StorageName,
  tools: readonly ConnectorTool[]
): number | undefined {
  const { maxUploadBase64Length }: StorageConfig = OPEN_IN_APP_STORAGE_CONFIGS[storage]
  if (maxUploadBase64Length === undefined) return undefined
  const tool = findUploadTool(storage, tools)
  const ofTool = readStringMaxLength(tool?.inputSchema?.properties?.["base64_content"])
  return Math.min(maxUploadBase64Length, ofTool ?? Infinity)
}

/** Of a JSON Schema. Limits that make no sense count as none. */
export function readStringMaxLength(schema: unknown): number | undefined {
  if (!isRecord(schema)) return undefined
  const { maxLength, anyOf } = schema
  if (isLimit(maxLength)) return maxLength
  if (!Array.isArray(anyOf)) return undefined
  return anyOf
    .filter(isRecord)
    .filter(({ type }) => type === "string")
    .map((branch) => branch["maxLength"])
    .find(isLimit)
}

/** Whether an administrator forbids uploads. `uploadToolNames` are more tools that would make one. */
export function isUploadExcludedByAdmin(
  storage: StorageName,
  { name, computedInfo }: UploadConnector,
  uploadToolNames: readonly string[] = []
): boolean {
  const { uploadToolName, writeBlockingToolNames } = OPEN_IN_APP_STORAGE_CONFIGS[storage]
  return computedInfo.adminToolConfigurations.some(
    (configuration) =>
      [uploadToolName, ...uploadToolNames].some((tool) =>
        isToolExcludedByAdmin(tool, name, configuration)
      ) ||
      // A list of allowed tools that leaves these out forbids no upload.
      writeBlockingToolNames.some((tool) =>
        isToolExcludedByAdmin(tool, name, { exclude: configuration.exclude ?? [] })
      )
  )
}

/** One that takes a file's content. Connectors may put their own name before the tool's. */
export function findUploadTool(
  storage: StorageName,
  tools: readonly ConnectorTool[]
): ConnectorTool | undefined {
  const { uploadToolName } = OPEN_IN_APP_STORAGE_CONFIGS[storage]
  return tools.find(
    ({ name, inputSchema }) =>
      (name === uploadToolName || name === `${storage}_${uploadToolName}`) &&
      inputSchema?.properties?.["base64_content"] !== undefined
  )
}

const isLimit = (value: unknown): value is number =>
  typeof value === "number" && Number.isFinite(value) && value > 0
