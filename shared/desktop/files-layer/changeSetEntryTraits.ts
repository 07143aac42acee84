import type {
  ChangeSetEntry,
  ChangeSetEntryOf,
  ChangeSetEntryType,
  DiskEntryKind
} from "./ChangeSet.ts"

/** What is true of a type of entry, for all who plan, show, count, apply and undo. */
export interface ChangeSetEntryTraits<Entry extends ChangeSetEntry = ChangeSetEntry> {
  /** A few words for the assistant. */
  readonly label: (entry: Entry) => string
  /** What it adds to the disk. */
  readonly newBytes: (entry: Entry) => number
  /** Something that was on disk is gone afterwards. */
  readonly isRemoval: boolean
  /** The folder that holds it has the same names afterwards. */
  readonly isInPlace: boolean
  /** Everything below the entry goes with it. */
  readonly takesFolderAlong: (entry: Entry) => boolean
  /** What has to stand at its path before; null when nothing may. */
  readonly expectedKind: (entry: Entry) => DiskEntryKind | null
}

const nothing = () => 0
const never = () => false
const isFolder = ({ kind }: { readonly kind: DiskEntryKind }) => kind === "folder"

const traits: {
  readonly [Type in ChangeSetEntryType]: ChangeSetEntryTraits<ChangeSetEntryOf<Type>>
} = {
  file_created: {
    label: () => "new file",
    newBytes: ({ size }) => size,
    isRemoval: false,
    isInPlace: false,
    takesFolderAlong: never,
    expectedKind: () => null
  },
  file_modified: {
    label: () => "changed file",
    newBytes: ({ size, appendedBytes }) => appendedBytes ?? size,
    isRemoval: false,
    isInPlace: true,
    takesFolderAlong: never,
    expectedKind: () => "file"
  },
  file_deleted: {
    label: () => "deleted file",
    newBytes: nothing,
    isRemoval: true,
    isInPlace: false,
    takesFolderAlong: never,
    expectedKind: () => "file"
  },
  folder_created: {
    label: () => "new folder",
    newBytes: nothing,
    isRemoval: false,
    isInPlace: false,
    takesFolderAlong: never,
    expectedKind: () => null
  },
  folder_removed: {
    label: () => "removed folder",
    newBytes: nothing,
    isRemoval: true,
    isInPlace: false,
    takesFolderAlong: () => true,
    expectedKind: () => "folder"
  },
  entry_removed: {
    label: ({ kind }) => `removed ${ENTRY_KIND_NAMES[kind]}`,
    newBytes: nothing,
    isRemoval: true,
    isInPlace: false,
    takesFolderAlong: never,
    expectedKind: ({ kind }) => kind
  },
  moved: {
    label: ({ from }) => `moved from ${from}`,
    newBytes: nothing,
    isRemoval: false,
    isInPlace: false,
    takesFolderAlong: isFolder,
    expectedKind: ({ replaces }) => (replaces ? "file" : null)
  },
  copied: {
    label: ({ from }) => `copied from ${from}`,
    newBytes: ({ size, appendedBytes = 0 }) => size + appendedBytes,
    isRemoval: false,
    isInPlace: false,
    takesFolderAlong: isFolder,
    expectedKind: ({ replaces }) => (replaces ? "file" : null)
  },
  metadata_changed: {
    label: () => "new permissions or times",
    newBytes: nothing,
    isRemoval: false,
    isInPlace: true,
    takesFolderAlong: never,
    expectedKind: ({ kind }) => kind
  },
  trashed: {
    label: () => "moved to the Trash",
    newBytes: nothing,
    isRemoval: true,
    isInPlace: false,
    takesFolderAlong: isFolder,
    expectedKind: ({ kind }) => kind
  }
}

export const ENTRY_KIND_NAMES: Readonly<Record<DiskEntryKind, string>> = {
  file: "file",
  folder: "folder",
  symlink: "symbolic link",
  special: "special file"
}

/** The row of an entry's type. */
export function traitsOf(entry: ChangeSetEntry): ChangeSetEntryTraits {
  // The key picks the row that takes this very type of entry, which the compiler can't follow.
  return traits[entry.type] as ChangeSetEntryTraits
}
