import type { CallToolResult, ListToolsResult } from "@modelcontextprotocol/client"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  createCanvaFile,
  getExportTypes,
  type ExportTarget
} from "../../../documents/canvas-export/index.ts"
import { readBlobAsBase64 } from "../../../documents/canvas-records/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"
import {
  readResultStringProperty,
  type ConnectorTool
} from "../../../parts/storage-uploads/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"

/** The storage service takes no file of this size. */
export class UploadTooLarge extends Error {}

const providerOf = (integrationId: string) => ({ type: "connector", integrationId }) as const

/** As the storage service lists them now: a tool may take larger files than it did a minute ago. */
export async function fetchStorageTools(integrationId: string): Promise<readonly ConnectorTool[]> {
  const answer = await apiWithoutReact.integrations.listTools.query({
    provider: providerOf(integrationId)
  })
  return (answer as unknown as ListToolsResult).tools
}

export interface CanvaUpload {
  readonly canva: CanvasRecord
  /** Of a deck that is open. */
  readonly readDeck?: ExportTarget["readDeck"]
  readonly integrationId: string
  readonly toolName: string
  /** Undefined where there is no limit. */
  readonly maxBase64Length: number | undefined
}

/** Puts a document's file into a storage service. Gives the address at which its app opens it. */
export async function uploadCanva({
  canva,
  readDeck,
  integrationId,
  toolName,
  maxBase64Length = Infinity
}: CanvaUpload): Promise<URL> {
  const [item] = getExportTypes({ canvaType: canva.type })
  const file = item && (await createCanvaFile(canva, item, printText, { readDeck }))
  if (!file) throw new Error("The document has no file")
  const content = await readBlobAsBase64(file)
  if (content.length > maxBase64Length) throw new UploadTooLarge()
  const answer = (await apiWithoutReact.integrations.callTool.mutate({
    provider: providerOf(integrationId),
    name: toolName,
    arguments: {
      name: `${canva.title || "document"}.${item.extension}`,
      mime_type: item.mimeType,
      base64_content: content
    }
  })) as CallToolResult
  const address = answer.isError ? null : parseWebUrl(readResultStringProperty(answer, "url") ?? "")
  if (!address) throw new Error("The storage service has not taken the file")
  return address
}
