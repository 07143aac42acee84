import type { StorageName } from "../../../parts/storage-uploads/index.ts"

export interface StorageApp {
  /** A name that is the same in every language. */
  readonly label: string
  /** Where it takes its documents from. */
  readonly storage: StorageName
}

/** By type of document. */
const apps: Readonly<Record<string, StorageApp>> = {
  presentation: { label: "Google Slides", storage: "google_drive" },
  spreadsheet: { label: "Google Sheets", storage: "google_drive" }
}

/** The program on the web that opens such a document, if there is one. */
export const findStorageApp = (canvaType: string): StorageApp | undefined =>
  Object.hasOwn(apps, canvaType) ? apps[canvaType] : undefined
