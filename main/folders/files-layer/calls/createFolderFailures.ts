import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { type LocalMountFs, readErrorCode } from "../../disk-access/index.ts"
import { ExcludedPathError, ReadScopeError } from "../../folder-rules/index.ts"

/** A command that fails at thousands of files fails at all for one reason. */
const MAX_KEPT_FAILURES = 100

/** What these mean for the assistant, and what it can do. */
const EXPLANATIONS: Readonly<Record<string, string>> = {
  EACCES: "the user's computer doesn't let Oska open it",
  EPERM: "the user's computer doesn't let Oska open it",
  EBUSY: "another program has it open and lets nobody else at it",
  EIO: "the disk can't be read",
  ENODEV: "its disk is not connected",
  ENXIO: "its disk is not connected",
  ENOTCONN: "its disk is not connected",
  EHOSTDOWN: "its network disk can't be reached",
  ESTALE: "its network disk can't be reached",
  ETIMEDOUT: "its network disk can't be reached"
}

export interface FolderFailure {
  /** As the assistant names it. */
  readonly path: string
  readonly error: unknown
}

/** What the disk has said while the tools of a session worked. */
export interface FolderFailures {
  readonly record: (failure: FolderFailure) => void
  /** All since the last time, in their order. */
  readonly take: () => readonly FolderFailure[]
  /** Words for the assistant. Null when the failure says enough by itself. */
  readonly explain: (failure: FolderFailure) => string | null
}

export function createFolderFailures(): FolderFailures {
  let kept: FolderFailure[] = []
  return {
    record(failure) {
      if (kept.length < MAX_KEPT_FAILURES && explainFailure(failure) !== null) kept.push(failure)
    },
    take() {
      const failures = kept
      kept = []
      return failures
    },
    explain: explainFailure
  }
}

function explainFailure({ path, error }: FolderFailure): string | null {
  // These come with a note of their own.
  if (error instanceof ExcludedPathError || error instanceof ReadScopeError) return null
  if (!(error instanceof Error)) return null
  const isDriveAway = error.message.includes("drive unavailable")
  // Only the system numbers its failures. Ours, such as for a link, say themselves what is wrong.
  const isOfSystem = "errno" in error
  const reason = isDriveAway
    ? "its drive is not connected"
    : isOfSystem
      ? EXPLANATIONS[readErrorCode(error) ?? ""]
      : undefined
  return reason === undefined ? null : `${path}: ${reason}.`
}

/** Emulated commands say only that there is no such file, so the failures are kept where they arise. */
export function withRecordedFailures(
  files: LocalMountFs,
  folderFailures: FolderFailures
): LocalMountFs {
  const recorded =
    <Rest extends readonly unknown[], Value>(
      use: (path: string, ...rest: Rest) => Promise<Value>
    ) =>
    async (path: string, ...rest: Rest): Promise<Value> => {
      try {
        return await use(path, ...rest)
      } catch (error) {
        folderFailures.record({ path: LOCAL_MOUNT_PATH + path, error })
        throw error
      }
    }
  return {
    ...files,
    lstat: recorded(files.lstat),
    realPath: recorded(files.realPath),
    list: recorded(files.list),
    openFile: recorded(files.openFile),
    readFile: recorded(files.readFile),
    readLink: recorded(files.readLink),
    checkChange: recorded(files.checkChange)
  }
}
