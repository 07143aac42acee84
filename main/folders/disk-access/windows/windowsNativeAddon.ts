/*
 * Loads the native addon on Windows and hands it out as typed only once its shape has been
 * checked. The check walks two tables, one of class members and one of enum values, and a single
 * mismatch rejects the whole addon. On other systems nothing is loaded.
 */
import { createRequire } from "node:module"
import { win32 } from "node:path"
import type { NativeAddon } from "./NativeAddon.ts"

/** The members that our code calls, on the class itself and on what it makes. */
const WINDOWS_NATIVE_CLASS_SHAPES = {
  Directory: {
    ofClass: ["openDrive"],
    ofInstances: [
      "lookup",
      "readEntries",
      "openListing",
      "caseSensitive",
      "metadata",
      "source",
      "close"
    ]
  },
  Entry: {
    ofClass: [],
    ofInstances: [
      "storedName",
      "metadata",
      "openDirectory",
      "pin",
      "takeMutable",
      "takeMetadataEntry",
      "close"
    ]
  },
  System: { ofClass: ["locations"], ofInstances: [] }
} as const
const WINDOWS_NATIVE_ENUM_SHAPES = {
  EntryKind: { File: "File", Directory: "Directory", Link: "Link" }
} as const

/** Null on other systems. */
export function windowsNativeAddon({
  platform = process.platform,
  addonPath = process.argv[2],
  load = createRequire(import.meta.url)
}: {
  readonly platform?: NodeJS.Platform
  readonly addonPath?: string | undefined
  readonly load?: (path: string) => unknown
} = {}): NativeAddon | null {
  // Comes before the path check, so a missing path is an error on Windows alone.
  if (platform !== "win32") return null
  if (addonPath === undefined || !win32.isAbsolute(addonPath)) {
    throw new Error("Windows Files Layer requires an absolute native addon path")
  }
  const addon = load(addonPath)
  if (hasNativeApi(addon)) return addon
  throw new Error("The native addon is not the one that the Windows Files Layer needs")
}

/**
 * Looks at names and kinds of members only; signatures and results stay unchecked. A newly called
 * native method belongs in the tables above, or its absence shows only when it is called.
 */
export function hasNativeApi(addon: unknown): addon is NativeAddon {
  return (
    hasMembers(addon) &&
    Object.entries(WINDOWS_NATIVE_CLASS_SHAPES).every(([name, { ofClass, ofInstances }]) => {
      const owner = addon[name]
      if (typeof owner !== "function") return false
      // Instance methods are looked for on the prototype, so no instance has to be made for the
      // check.
      return (
        hasMethods(owner, ofClass) &&
        hasMethods((owner as { readonly prototype?: unknown }).prototype, ofInstances)
      )
    }) &&
    Object.entries(WINDOWS_NATIVE_ENUM_SHAPES).every(([name, values]) => {
      const found = addon[name]
      return (
        hasMembers(found) && Object.entries(values).every(([key, value]) => found[key] === value)
      )
    })
  )
}

function hasMethods(owner: unknown, names: readonly string[]): boolean {
  // An empty list passes for any object or function, which is how Entry gets by without class
  // methods.
  return hasMembers(owner) && names.every((name) => typeof owner[name] === "function")
}

/**
 * Functions count too, since a class is one and carries its static methods as properties.
 */
function hasMembers(value: unknown): value is Record<string, unknown> {
  return (typeof value === "object" && value !== null) || typeof value === "function"
}
