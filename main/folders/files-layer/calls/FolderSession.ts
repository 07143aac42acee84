import { realpath } from "node:fs/promises"
import { homedir } from "node:os"
import type { ChangeSet } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { ReadRules, Verdict } from "#shared/desktop/files-layer/messages.ts"
import {
  type FolderNameFolding,
  LOCAL_MOUNT_PATH,
  type MountedRoot
} from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  createDiskResolver,
  createErrorPathRewrite,
  createLocalMountFs,
  type DiskFolder,
  type LocalMountFs,
  openDiskFolder,
  type RewriteErrorPaths,
  rewriteWindowsErrorPaths
} from "../../disk-access/index.ts"
import {
  type ApprovedProtectedFiles,
  createApprovedProtectedFiles,
  createExcludedPaths,
  createReadScopeCheck,
  type ExcludedPaths,
  type ReadScopeCheck,
  type WindowsDefaults,
  type WindowsReadDescriptors
} from "../../folder-rules/index.ts"
import {
  createRealNames,
  createSessionVolumes,
  isWindowsDiskPath,
  readNameFoldings,
  type RealNames,
  type SessionVolumes
} from "../../mount-paths/index.ts"
import { findMacosPlace, guardMacosPlaces } from "../places/guardMacosPlaces.ts"
import { createPlaceKinds, type PlaceKinds } from "../places/placeKinds.ts"
import {
  createFolderFailures,
  type FolderFailures,
  withRecordedFailures
} from "./createFolderFailures.ts"
import type { ChangeSetReport, HostRequests } from "./HostRequests.ts"
import type { ProtectedEntries } from "./ProtectedEntries.ts"

/** What the main process knows of the user's choices. Its folders and files are those of the disk. */
export interface FolderAccessInputs extends Partial<ReadRules> {
  readonly authorizedFolders?: readonly string[]
  readonly homeFolder?: string
  /** By the organization's policy. */
  readonly excludedPaths?: readonly string[]
  readonly oskaDataFolders?: readonly string[]
  readonly windowsDefaults?: WindowsDefaults
  readonly windowsReadDescriptors?: WindowsReadDescriptors
}

export interface SessionInputs extends FolderAccessInputs {
  readonly folderPath: MountedRoot
  readonly approvedProtectedFiles: readonly string[]
  /** Nothing can be undone without it. */
  readonly undoFolder?: string | undefined
  readonly host: HostRequests
}

export interface DecisionOptions {
  readonly callId: string | number
  readonly toolName: string
  readonly protectedEntries: ProtectedEntries
  readonly nameFoldings: readonly FolderNameFolding[]
  readonly stagingFolders: readonly string[]
  /** The name of the folder that the apply keeps for its undo. */
  readonly records?: string
}

/** What all calls of the process share. */
export interface FolderSession {
  readonly host: HostRequests
  readonly realNames: RealNames
  readonly volumes: SessionVolumes
  /** The disk below the mount, for the layer's own work. */
  readonly folder: DiskFolder
  /** The same as the assistant may read it. */
  readonly files: LocalMountFs
  /** What is kept from the assistant, and what of it the user has approved. */
  readonly rules: {
    readonly excludedPaths: ExcludedPaths
    readonly approvedFiles: ApprovedProtectedFiles
  }
  readonly readScope: ReadScopeCheck
  readonly folderFailures: FolderFailures
  /** Of a Mac. Null elsewhere. */
  readonly placeKinds: PlaceKinds | null
  /** Takes the disk's paths out of a message. */
  readonly rewriteErrorPaths: RewriteErrorPaths
  /** Where the shell begins. */
  readonly shellFolder: string
  readonly undoFolder: string | undefined
  readonly readNameFoldings: (changeSet: ChangeSet) => readonly FolderNameFolding[]
  /** Asks the host whether a change set may be applied. */
  readonly decisionStep: (changeSet: ChangeSet, options: DecisionOptions) => Promise<Verdict>
  readonly reportChangeSet: (report: ChangeSetReport) => void
  readonly setAuthorizedFolders: (
    folders: readonly string[],
    windowsReadDescriptors?: WindowsReadDescriptors
  ) => Promise<void>
  readonly setApprovedProtectedFiles: (files: readonly string[]) => void
  readonly setReadRules: (rules: ReadRules) => void
  readonly close: () => Promise<void>
}

export async function createFolderSession(inputs: SessionInputs): Promise<FolderSession> {
  const { folderPath, host, undoFolder, homeFolder = homedir() } = inputs
  const volumes = createSessionVolumes()
  const realNames = createRealNames({ folderPath, resolve: createDiskResolver(), volumes })
  const { root: diskRoot, foldingIn } = realNames
  const folder = openDiskFolder(diskRoot)
  const readScope = createReadScopeCheck({
    readScope: inputs.readScope,
    homeFolder,
    diskRoot,
    foldingIn
  })
  const excludedPaths = createExcludedPaths({
    diskRoot,
    excludedPaths: inputs.excludedPaths ?? [],
    settingsExcludedPaths: inputs.settingsExcludedPaths ?? [],
    oskaDataFolders: inputs.oskaDataFolders ?? [],
    ...(inputs.windowsDefaults && { windowsDefaults: inputs.windowsDefaults }),
    ...(inputs.windowsReadDescriptors && {
      windowsReadDescriptors: () =>
        readScope.windowsReadDescriptors() ?? inputs.windowsReadDescriptors!
    })
  })
  const approvedFiles = createApprovedProtectedFiles({
    diskRoot,
    files: inputs.approvedProtectedFiles,
    foldingIn
  })
  const folderFailures = createFolderFailures()
  const files = createLocalMountFs({
    folder,
    names: realNames,
    rules: { excludedPaths, approvedFiles, readScope },
    isAgent: true
  })
  const placeKinds = process.platform === "darwin" ? createPlaceKinds({ homeFolder }) : null
  const rewriteErrorPaths =
    typeof diskRoot === "string" && !isWindowsDiskPath(diskRoot)
      ? createErrorPathRewrite([diskRoot])
      : rewriteWindowsErrorPaths

  async function toRealFolder(diskPath: string): Promise<string> {
    // To follow a folder's links is to enter it, which macOS may have to ask the user about.
    const place =
      placeKinds && findMacosPlace({ diskPath, reach: "content", homeFolder, placeKinds })
    if (place !== null || isWindowsDiskPath(diskPath)) return diskPath
    // One that has gone stays as it was named: nothing is found in it.
    return realpath(diskPath).catch(() => diskPath)
  }

  async function setAuthorizedFolders(
    folders: readonly string[],
    windowsReadDescriptors?: WindowsReadDescriptors
  ): Promise<void> {
    const realFolders = await Promise.all(folders.map(toRealFolder))
    readScope.setAuthorizedFolders(realFolders, windowsReadDescriptors)
  }
  await setAuthorizedFolders(inputs.authorizedFolders ?? [], inputs.windowsReadDescriptors)

  return {
    host,
    realNames,
    volumes,
    folder,
    files: withRecordedFailures(
      placeKinds ? guardMacosPlaces(files, { homeFolder, placeKinds }) : files,
      folderFailures
    ),
    rules: { excludedPaths, approvedFiles },
    readScope,
    folderFailures,
    placeKinds,
    rewriteErrorPaths,
    shellFolder: LOCAL_MOUNT_PATH,
    undoFolder,
    readNameFoldings: (changeSet) =>
      readNameFoldings({ changeSet, diskRoot, probeFoldingIn: volumes.probeFoldingIn }),
    decisionStep: ({ entries }, { protectedEntries, ...question }) =>
      host.ruleOnChangeSet({
        ...question,
        entries: entries.map((entry) => {
          const protectedSide = protectedEntries.get(entry)
          return protectedSide ? { ...entry, isProtected: true, protectedSide } : entry
        })
      }),
    reportChangeSet: host.reportChangeSet,
    setAuthorizedFolders,
    setApprovedProtectedFiles: approvedFiles.setApproved,
    setReadRules(rules) {
      readScope.setReadScope(rules.readScope)
      excludedPaths.setSettingsExcludedPaths(rules.settingsExcludedPaths)
    },
    close: () => Promise.resolve()
  }
}
