import { win32 } from "node:path"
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
  const given = names.length === 1 && names[0] === "" ? [] : names
  const isValid = given.every((name) => name === "." || name === ".." || isWindowsFolderName(name))
  if (!isWindowsNativePath(path) || !isValid) {
    throw Object.assign(new Error(`EINVAL: not a folder of a drive, '${path}'`), { code: "EINVAL" })
  }
  const components: string[] = []
  for (const name of given) {
    if (name === "..") components.pop()
    else if (name !== ".") components.push(name)
  }
  return { drive: path.slice(0, 1).toUpperCase(), components }
}

/** The path itself first, then each folder above it, the drive's root last. */
export function windowsFoldersUpwards(path: string): readonly string[] {
  const { drive, components } = parseWindowsFolderCapturePath(path)
  return [...components, ""].map((_, index) =>
    win32.join(`${drive}:\\`, ...components.slice(0, components.length - index))
  )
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
    hasSameRoot(left, right) &&
    left.components.length === right.components.length &&
    left.components.every(({ name, identity }, index) => {
      const other = right.components[index]
      return other?.name === name && isSameIdentity(other.identity, identity)
    })
  )
}

type Root = Pick<WindowsFolderDescriptor, "rootSource" | "rootIdentity">

/** Whether the same volume stands behind both, whatever its letter. */
export function hasSameRoot(left: Root, right: Root): boolean {
  return (
    left.rootSource === right.rootSource && isSameIdentity(left.rootIdentity, right.rootIdentity)
  )
}

function isSameIdentity(left: WindowsIdentity, right: WindowsIdentity): boolean {
  return left.volume === right.volume && left.id === right.id
}
