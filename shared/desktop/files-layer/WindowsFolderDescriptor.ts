import { Schema } from "effect"
import { isWindowsVirtualPath } from "#shared/helpers/local-folders/index.ts"

/** What tells one entry of a Windows volume from all others, whatever its name. */
export const WindowsIdentity = Schema.Struct({
  volume: Schema.String,
  /** In lower case. */
  id: Schema.String.check(Schema.isPattern(/^[0-9a-f]{32}$/))
})
export type WindowsIdentity = typeof WindowsIdentity.Type

/** A folder by its drive and by what each of its names led to: another one of the same path is another folder. */
export const WindowsFolderDescriptor = Schema.Struct({
  drive: Schema.String.check(Schema.isPattern(/^[A-Z]$/)),
  /** How the system names what stands behind the drive's letter. */
  rootSource: Schema.String,
  rootIdentity: WindowsIdentity,
  /** From the drive's root down. */
  components: Schema.Array(
    Schema.Struct({
      name: Schema.String.check(Schema.makeFilter(isWindowsFolderName)),
      identity: WindowsIdentity
    })
  )
})
export type WindowsFolderDescriptor = typeof WindowsFolderDescriptor.Type

export function isWindowsFolderName(name: string): boolean {
  return !name.includes("/") && isWindowsVirtualPath(name)
}
