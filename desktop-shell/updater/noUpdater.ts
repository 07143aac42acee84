import type { Updater } from "../interface/Updater.ts"

/** An app that runs from its sources is replaced by whoever put them there. */
export const noUpdater: Updater = {
  canUpdate: false,
  needsAdministrator: false,
  downloadPage: null,
  releaseNotesPage: null,
  setChannel: () => {},
  setAutoDownload: () => {},
  checkForUpdates: async () => null,
  quitAndInstall: () => {
    throw new Error("This install cannot replace itself")
  },
  on: () => noUpdater,
  once: () => noUpdater,
  off: () => noUpdater
}
