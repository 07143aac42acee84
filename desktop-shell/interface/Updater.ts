import type { Events } from "./Events.ts"

export interface UpdaterEvents {
  "download-progress": [progress: DownloadProgress]
  /** It waits to be installed. */
  "update-downloaded": [version: string]
  /** The new AppImage has another name than the old one, and is at this path. */
  "app-image-renamed": [path: string]
  /** A download failed that began by itself, or an install. A failed check fails its caller alone. */
  error: [error: Error]
  /** What the updater says of its work, such as how it downloads. */
  log: [line: string]
}

export interface DownloadProgress {
  /** From 0 to 100. */
  readonly percent: number
  /** Size in bytes of what is downloaded. */
  readonly total: number
}

/**
 * Judges a downloaded installer before it runs: null takes it, a text says why not. One that fails
 * could not judge, and then nothing is installed either.
 */
export type SignatureCheck = (
  publisherNames: readonly string[],
  updateFile: string
) => Promise<string | null>

/** Starts a program and writes down what it says. */
export type SpawnLogged = (
  command: string,
  args?: readonly string[],
  ...rest: readonly unknown[]
) => unknown

/** Puts a newer version in the place of the installed app. */
export interface Updater extends Events<UpdaterEvents> {
  /** False where the app runs from its sources, or somebody else brings it up to date. */
  readonly canUpdate: boolean
  /** Whether the system asks for an administrator before it installs. */
  readonly needsAdministrator: boolean
  /** Web page from which people get a new version themselves; null where there is none. */
  readonly downloadPage: string | null
  /** Web page that tells what is new in the running version; null where there is none. */
  readonly releaseNotesPage: string | null
  /** What came from another channel is no longer installed. */
  setChannel(channel: string): void
  /** Whether a check that finds a version also downloads it. */
  setAutoDownload(isOn: boolean): void
  /** The newer version in the channel's feed, or null when there is none. */
  checkForUpdates(signal: AbortSignal): Promise<string | null>
  /** Ends the app and installs what is downloaded. The app's own end installs it too, silently. */
  quitAndInstall(options: { readonly isSilent: boolean; readonly isStartedAgain: boolean }): void
  /** On Windows only: asked before each install, in place of the updater's own check. */
  verifySignature?: SignatureCheck
  /** In an AppImage only: starts the new one. */
  spawnLogged?: SpawnLogged
}
