import { LOCAL_MOUNT_PATH, type MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import {
  type FolderLevel,
  type FoldingIn,
  matchFolders,
  toFolderLevels,
  toLocalMountPath,
  toMountPath
} from "../../mount-paths/index.ts"
import type { ExclusionCause } from "../excluded-paths/Exclusion.ts"
import { describeExcludedNote, quotePaths } from "../excluded-paths/protectedPathNotes.ts"
import type { WindowsReadDescriptors } from "../excluded-paths/windowsNames.ts"
import { listReadableFolders } from "./listReadableFolders.ts"
import {
  listReadScopeRefusals,
  OUTSIDE_READ_SCOPE_REASON,
  recordReadScopeRefusal
} from "./shellCall.ts"

/** A note that lists more folders is read by nobody. */
const MAX_NAMED_FOLDERS = 20

/** The assistant asked for what lies outside the folders that it may read. */
export class ReadScopeError extends Error {
  override readonly name = "ReadScopeError"
  readonly code = "EACCES"
  readonly mountPath: string

  constructor(mountPath: string) {
    super(`${mountPath}: ${OUTSIDE_READ_SCOPE_REASON}`)
    this.mountPath = mountPath
  }
}

/** What the assistant may read in a session of the files layer. By folder paths. */
export interface ReadScopeCheck {
  readonly setAuthorizedFolders: (
    /** Their real paths. */
    folders: readonly string[],
    windowsReadDescriptors?: WindowsReadDescriptors
  ) => void
  readonly setReadScope: (readScope: ReadScope | undefined) => void
  readonly windowsReadDescriptors: () => WindowsReadDescriptors | undefined
  /** Whether an entry, or what a folder holds, may be read. */
  readonly isReadable: (folderPath: string) => boolean
  /** Whether an entry may be looked at. So may the folders that lead to what may be read. */
  readonly isVisible: (folderPath: string) => boolean
  /** The refusal to throw. The running call of the shell takes a note of it. */
  readonly refusalOf: (folderPath: string, isListing: boolean) => ReadScopeError
  /** What the assistant is told at the end of a shell's call that was kept from something. */
  readonly endNote: () => string | null
}

export function createReadScopeCheck({
  readScope: firstScope,
  homeFolder,
  diskRoot,
  foldingIn
}: {
  readonly readScope: ReadScope | undefined
  readonly homeFolder: string
  readonly diskRoot: MountedRoot
  readonly foldingIn: FoldingIn
}): ReadScopeCheck {
  let descriptors: WindowsReadDescriptors | undefined
  let readScope = firstScope
  let authorizedFolders: readonly string[] = []
  let readable: readonly { readonly mountPath: string; readonly levels: readonly FolderLevel[] }[]
  open()

  function open() {
    const folders = listReadableFolders({ readScope, homeFolder, authorizedFolders })
    readable = folders.flatMap((folder) => {
      const levels = toFolderLevels({ diskRoot, folder })
      const mountPath = toLocalMountPath(folder, diskRoot) ?? LOCAL_MOUNT_PATH
      return levels === null ? [] : [{ mountPath, levels }]
    })
  }

  function match(folderPath: string) {
    const names = folderPath.split("/").filter((name) => name !== "")
    return matchFolders({ names, folders: readable.map(({ levels }) => levels), foldingIn })
  }

  return {
    setAuthorizedFolders(folders, windowsReadDescriptors) {
      descriptors = windowsReadDescriptors
      authorizedFolders = folders
      open()
    },
    setReadScope(scope) {
      readScope = scope
      open()
    },
    windowsReadDescriptors: () => descriptors,
    isReadable: (folderPath) => match(folderPath).isWithin,
    isVisible(folderPath) {
      const { isWithin, isAbove } = match(folderPath)
      return isWithin || isAbove || folderPath === "/"
    },
    refusalOf(folderPath, isListing) {
      const path = toMountPath(folderPath)
      recordReadScopeRefusal({ path, isListing })
      return new ReadScopeError(path)
    },
    endNote() {
      const refusals = listReadScopeRefusals()
      const causes = refusals.flatMap(({ exclusionCause: cause }) => (cause ? [cause] : []))
      const notes = [
        ...(causes.length < refusals.length ? [describeReadScope(readable)] : []),
        ...(causes.length > 0 ? [describeExcludedNote(new Set<ExclusionCause>(causes))] : [])
      ]
      return notes.length > 0 ? notes.join("\n") : null
    }
  }
}

function describeReadScope(readable: readonly { readonly mountPath: string }[]): string {
  const advice = "If the task needs more, ask the user to share the folder."
  if (readable.length === 0) {
    return `The user lets Oska read no folder of their computer. ${advice}`
  }
  const named = readable.slice(0, MAX_NAMED_FOLDERS).map(({ mountPath }) => mountPath)
  const isWhole = named.length === readable.length
  return `On the user's computer, Oska reads only in ${quotePaths(named)}${isWhole ? "" : " and more"}. ${advice}`
}
