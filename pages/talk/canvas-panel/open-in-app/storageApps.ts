import {
  OPEN_IN_APP_INTENT_PARAMS,
  OPEN_IN_APPS,
  type OpenInApp,
  type StorageName
} from "../../../parts/storage-uploads/index.ts"

export interface StorageApp {
  readonly name: OpenInApp
  /** A name that is the same in every language. */
  readonly label: string
  /** Where it takes its documents from. */
  readonly storage: StorageName
}

const apps: Readonly<Record<OpenInApp, Omit<StorageApp, "name">>> = {
  google_slides: { label: "Google Slides", storage: "google_drive" },
  google_sheets: { label: "Google Sheets", storage: "google_drive" }
}

/** The program on the web that opens such a document, if there is one. */
export function findStorageApp(canvaType: string): StorageApp | undefined {
  const name = OPEN_IN_APPS.find((app) => OPEN_IN_APP_INTENT_PARAMS[app].canvaType === canvaType)
  return name && { name, ...apps[name] }
}
