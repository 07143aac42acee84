/*
 * Walks each path down from its drive's root, one folder at a time and by handles, and records the
 * stored name and identity of each step. Paths are parsed first, then walked in order, and those
 * on the same drive share one open root. The handles opened on the way are handed to a single
 * scope that spans the whole call. A missing folder gives null for its own path only, while
 * another failure ends the capture for all paths.
 */
import type {
  WindowsFolderDescriptor,
  WindowsIdentity
} from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { parseWindowsFolderCapturePath } from "../../folder-rules/index.ts"
import { readErrorCode } from "../diskErrors.ts"
import {
  type NativeAddon,
  type NativeDirectory,
  type NativeIdentity,
  toIdText
} from "./NativeAddon.ts"
import { type NativeScope, withNativeScopeSync } from "./withNativeScope.ts"

/** One descriptor for each path, in their order. Null for a folder that isn't there. */
export function captureWindowsFolders(
  { Directory }: Pick<NativeAddon, "Directory">,
  paths: readonly string[]
): readonly (WindowsFolderDescriptor | null)[] {
  // A path that names nothing fails before anything is opened.
  const folders = paths.map(parseWindowsFolderCapturePath)
  return withNativeScopeSync((scope) => {
    const roots = new Map<string, NativeDirectory>()
    return folders.map(({ drive, components }) => {
      let root = roots.get(drive)
      if (root === undefined) {
        root = scope.own(Directory.openDrive(drive))
        roots.set(drive, root)
      }
      // Null passes through as the answer. An empty list is truthy, so a path without components
      // would still get a descriptor of its root.
      const found = captureComponents(scope, root, components)
      return (
        found && {
          drive,
          rootSource: root.source(),
          rootIdentity: toIdentity(root.metadata().identity),
          components: found
        }
      )
    })
  })
}

function captureComponents(
  scope: NativeScope,
  root: NativeDirectory,
  names: readonly string[]
): WindowsFolderDescriptor["components"] | null {
  const components: WindowsFolderDescriptor["components"][number][] = []
  let folder = root
  try {
    for (const name of names) {
      const entry = folder.lookup(name)
      if (entry === null) return null
      scope.own(entry)
      folder = scope.own(entry.openDirectory())
      // Taken from the opened folder, the same handle in which the next name is looked up, so the
      // recorded chain is the one that was walked.
      const identity = toIdentity(folder.metadata().identity)
      // The stored name can differ in spelling from the one asked for.
      components.push({ name: entry.storedName(), identity })
    }
    return components
  } catch (error) {
    // Somebody has removed it just now.
    if (readErrorCode(error) === "ENOENT") return null
    // Such as a component that is no folder: that is an error here, not an absence.
    throw error
  }
}

function toIdentity(identity: NativeIdentity): WindowsIdentity {
  return { volume: String(identity.volume), id: toIdText(identity) }
}
