import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"

/** The value of a field that takes a file. */
export interface FileWithMetadata {
  /** Names it in the service's storage. */
  readonly file: string
  readonly metadata: { readonly name: string; readonly mimeType: string; readonly size: number }
}

/** Whether a property asks for a file: its address in `file`, what it is in `metadata`. */
export function isFileWithMetadataField({ properties }: JsonSchema): boolean {
  if (!isRecord(properties)) return false
  const { file, metadata } = properties
  return isRecord(file) && file.type === "string" && isRecord(metadata)
}
