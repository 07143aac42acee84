export type VersionTransition =
  | { readonly kind: "install"; readonly version: string }
  | { readonly kind: "update"; readonly fromVersion: string; readonly toVersion: string }

export interface LaunchedVersions {
  readonly currentVersion: string
  readonly lastLaunchedVersion: string | null
  /** Something is left of earlier use, perhaps by a version that did not store its number. */
  readonly profileHasPriorState: boolean
}

/** What happened to the app since its last launch; going back to an older version is an update too. */
export function detectVersionTransition({
  currentVersion,
  lastLaunchedVersion,
  profileHasPriorState
}: LaunchedVersions): VersionTransition | null {
  if (lastLaunchedVersion === null) {
    return profileHasPriorState ? null : { kind: "install", version: currentVersion }
  }
  if (lastLaunchedVersion === currentVersion) return null
  return { kind: "update", fromVersion: lastLaunchedVersion, toVersion: currentVersion }
}
