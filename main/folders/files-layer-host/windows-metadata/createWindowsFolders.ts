/*
 * Offers the Effect queries as plain promises, with the app already provided. Nothing is cached:
 * each call starts its own process or processes, and a failed query rejects the promise.
 */
import { Effect } from "effect"
import { DesktopApp } from "../../../base/app/index.ts"
import type { WindowsFolders } from "../../folder-rules/index.ts"
import {
  captureWindowsFoldersInProcess,
  forkMetadataProcess,
  readWindowsSystemLocations
} from "./queryWindowsMetadata.ts"

/** What Windows knows of folders, for all who decide about them. */
export function createWindowsFolders(app: DesktopApp["Service"]): WindowsFolders {
  const withApp = Effect.provideService(DesktopApp, app)
  return {
    captureFolders: (paths) =>
      Effect.runPromise(withApp(captureWindowsFoldersInProcess(paths, forkMetadataProcess))),
    readLocations: () => Effect.runPromise(withApp(readWindowsSystemLocations))
  }
}
