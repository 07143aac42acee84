/** What one storage service takes, and by which tools of its connector. */
export interface StorageConfig {
  /** Of the longest file in base64. Absent where there is no limit. */
  readonly maxUploadBase64Length?: number
  readonly uploadToolName: string
  /** Whoever may not use these may not upload either. */
  readonly writeBlockingToolNames: readonly string[]
}

/** Storage services that a document can be opened in, by the names of their connectors. */
export const OPEN_IN_APP_STORAGE_CONFIGS = {
  google_drive: {
    maxUploadBase64Length: 14_000_000,
    uploadToolName: "upload_file",
    writeBlockingToolNames: ["create_file"]
  }
} as const satisfies Readonly<Record<string, StorageConfig>>

export type StorageName = keyof typeof OPEN_IN_APP_STORAGE_CONFIGS
