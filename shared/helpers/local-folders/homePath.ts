import { isLocalFolderDisplayPath } from "./displayPath.ts"

/** A person's home as it may be told to the assistant: whole, and with no way around. */
export function isComputerAccessHomePath(homePath: string): boolean {
  const isOnWindowsDisk = /^[a-z]:/i.test(homePath)
  if (!isOnWindowsDisk && !homePath.startsWith("/")) return false
  const names = homePath.split(isOnWindowsDisk ? /[\\/]/ : "/")
  return (
    isLocalFolderDisplayPath(homePath) &&
    names.at(-1) !== "" &&
    names.every((name) => name !== "." && name !== "..")
  )
}
