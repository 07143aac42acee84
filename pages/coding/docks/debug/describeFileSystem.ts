import type { SessionVolume } from "../../../parts/session-files/index.ts"

/** What a report says of the file system: undefined while it was not read, null where there is none. */
export function getCodeSessionFilesystemDebugExportPayload(
  volumes: readonly SessionVolume[] | null | undefined
) {
  if (!volumes) {
    const loaded = volumes === null
    return { loaded, available: false, volumeCount: null, fileCount: null, truncated: null }
  }
  return {
    loaded: true,
    available: true,
    volumeCount: volumes.length,
    fileCount: volumes.reduce((count, { snapshot }) => count + Object.keys(snapshot).length, 0),
    truncated: volumes.some(({ limits }) => limits.truncated)
  }
}
