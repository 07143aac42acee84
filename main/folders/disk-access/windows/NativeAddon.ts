/** What tells one entry of a volume from all others. */
export interface NativeIdentity {
  readonly volume: bigint
  /** 16 bytes. */
  readonly id: Uint8Array
}

export interface NativeMetadata {
  readonly kind: "File" | "Directory" | "Link"
  readonly identity: NativeIdentity
  readonly size: bigint
  /** In ticks of 100 nanoseconds since 1601. */
  readonly lastWriteTime: bigint
  /** Bits. */
  readonly attributes: number
}

export interface NativeMetadataUpdate {
  readonly readOnly?: boolean
  readonly lastAccessTime?: bigint
  readonly lastWriteTime?: bigint
}

export interface NativeResource {
  readonly close: () => void
}

/** Keeps an entry from being replaced while it is open. */
export interface NativePin extends NativeResource {
  readonly identity: () => NativeIdentity
}

export interface NativeEntry extends NativeResource {
  readonly storedName: () => string
  readonly metadata: () => NativeMetadata
  /** Fails for what is no folder. */
  readonly openDirectory: () => NativeDirectory
  readonly pin: () => NativePin
  /** Nobody else can change the entry meanwhile. */
  readonly takeMutable: () => NativeResource & {
    readonly metadata: () => NativeMetadata
    readonly delete: () => void
  }
  readonly takeMetadataEntry: () => NativeResource & {
    readonly metadata: () => NativeMetadata
    readonly setMetadata: (update: NativeMetadataUpdate) => void
  }
}

export interface NativeListedEntry {
  readonly name: string
  readonly kind: NativeMetadata["kind"]
}

export interface NativeDirectory extends NativeResource {
  readonly lookup: (name: string) => NativeEntry | null
  /** Fails with EFBIG when there are more. */
  readonly readEntries: (maxEntries: number) => readonly NativeListedEntry[]
  readonly openListing: () => NativeResource & { readonly next: () => NativeListedEntry | null }
  readonly caseSensitive: () => boolean
  readonly metadata: () => NativeMetadata
  /** How the system names what stands behind a drive's letter. Of a drive's root only. */
  readonly source: () => string
}

/** Windows by handles instead of paths. It is given to the process, and no part of the app. */
export interface NativeAddon {
  readonly Directory: { readonly openDrive: (drive: string) => NativeDirectory }
  /** Folders that Windows and its programs use, by the names of `WindowsSystemLocations`. */
  readonly System: { readonly locations: () => Readonly<Record<string, string>> }
}

export function isSameNativeIdentity(left: NativeIdentity, right: NativeIdentity): boolean {
  return left.volume === right.volume && toIdText(left) === toIdText(right)
}

/** In hexadecimal digits, as the bytes are stored. */
export function toIdText({ id }: NativeIdentity): string {
  return Buffer.from(id).toString("hex")
}
