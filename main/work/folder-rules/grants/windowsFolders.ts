/*
 * Reads a Windows path into a drive and folder names, writes a descriptor back as a path, and
 * tells whether two descriptors stand for the same folder. Parsing goes by the text alone and
 * never looks at the disk. The comparison wants both the names and the recorded identities to
 * agree, at the root and at every level below.
 */
import {
  isWindowsFolderName,
  type WindowsFolderDescriptor,
  type WindowsIdentity
} from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { isWindowsNativePath } from "../../mount-paths/index.ts"

export interface WindowsFolderPath {
  /** In upper case. */
  readonly drive: string
  readonly components: readonly string[]
}

/** Throws for what names no folder of a drive. */
export function parseWindowsFolderCapturePath(path: string): WindowsFolderPath {
  const names = path.slice("C:\\".length).replaceAll("\\", "/").replace(/\/$/, "").split("/")
  // "C:\" leaves one empty name after the split, which stands for the drive itself and gives no
  // components.
  const given = names.length === 1 && names[0] === "" ? [] : names
  const isValid = given.every((name) => name === "." || name === ".." || isWindowsFolderName(name))
  if (!isWindowsNativePath(path) || !isValid) {
    throw Object.assign(new Error(`EINVAL: not a folder of a drive, '${path}'`), { code: "EINVAL" })
  }
  const components: string[] = []
  for (const name of given) {
    // At the top there is nothing to pop, so "C:\a\..\..\b" ends as "b" on drive C.
    if (name === "..") components.pop()
    else if (name !== ".") components.push(name)
  }
  return { drive: path.slice(0, 1).toUpperCase(), components }
}

export function windowsFolderDescriptorPath({
  drive,
  components
}: WindowsFolderDescriptor): string {
  return `${drive}:\\${components.map(({ name }) => name).join("\\")}`
}

/** Names are compared as they are stored: one that is spelled otherwise was given anew. */
export function sameWindowsFolderDescriptor(
  left: WindowsFolderDescriptor,
  right: WindowsFolderDescriptor
): boolean {
  return (
    left.drive === right.drive &&
    left.rootSource === right.rootSource &&
    isSameIdentity(left.rootIdentity, right.rootIdentity) &&
    left.components.length === right.components.length &&
    left.components.every(({ name, identity }, index) => {
      const other = right.components[index]
      return other?.name === name && isSameIdentity(other.identity, identity)
    })
  )
}

function isSameIdentity(left: WindowsIdentity, right: WindowsIdentity): boolean {
  return left.volume === right.volume && left.id === right.id
}
