/** One thing that somebody has dropped, or that lies in a dropped folder. */
export type DropEntry =
  | { readonly kind: "file"; readonly name: string; readonly read: () => Promise<File> }
  | {
      readonly kind: "folder"
      readonly name: string
      readonly list: () => Promise<readonly DropEntry[]>
    }

export interface DroppedFile {
  readonly file: File
  /** From where it was dropped, with "/" between folders. */
  readonly path: string
}

export interface DroppedTree {
  readonly files: readonly DroppedFile[]
  /** Each before those inside it. */
  readonly folders: readonly string[]
  readonly unreadable: readonly string[]
  /** Names that begin with a dot: neither they nor what is in them was looked at. */
  readonly hidden: readonly string[]
  readonly isOverLimit: boolean
}

/** The most files that one drop may hold. */
export const MAX_UPLOAD_FILES = 5000

/** Reads what was dropped, folder by folder. What can't be read is named. */
export async function readDroppedTree(
  entries: readonly DropEntry[],
  limit = MAX_UPLOAD_FILES
): Promise<DroppedTree> {
  const files: DroppedFile[] = []
  const folders: string[] = []
  const unreadable: string[] = []
  const hidden: string[] = []
  const walk = async (inside: readonly DropEntry[], parent: string): Promise<void> => {
    for (const entry of inside) {
      if (files.length > limit) return
      const path = parent + entry.name
      if (entry.name.startsWith(".")) {
        hidden.push(path)
        continue
      }
      try {
        if (entry.kind === "file") files.push({ file: await entry.read(), path })
        else {
          const below = await entry.list()
          folders.push(path)
          await walk(below, `${path}/`)
        }
      } catch {
        unreadable.push(path)
      }
    }
  }
  await walk(entries, "")
  return { files, folders, unreadable, hidden, isOverLimit: files.length > limit }
}

/** The entries of a drop. They can be asked for only while the drop is being handled. */
export function dropEntriesOf({ items }: DataTransfer): readonly DropEntry[] {
  return [...items].flatMap((item) => {
    const entry = item.kind === "file" ? item.webkitGetAsEntry() : null
    return entry ? toDropEntry(entry) : []
  })
}

export function toDropEntry(entry: FileSystemEntry): DropEntry {
  const { name } = entry
  if (entry.isDirectory) {
    const folder = entry as FileSystemDirectoryEntry
    return { kind: "folder", name, list: async () => (await readAll(folder)).map(toDropEntry) }
  }
  if (!entry.isFile) {
    return { kind: "file", name, read: () => Promise.reject(new Error(`${name} is no file`)) }
  }
  const file = entry as FileSystemFileEntry
  return {
    kind: "file",
    name,
    read: () => new Promise((resolve, reject) => file.file(resolve, reject))
  }
}

/** A folder lists a hundred entries at a time. */
async function readAll(folder: FileSystemDirectoryEntry): Promise<readonly FileSystemEntry[]> {
  const reader = folder.createReader()
  const all: FileSystemEntry[] = []
  for (;;) {
    const next = await new Promise<FileSystemEntry[]>((resolve, reject) => {
      reader.readEntries(resolve, reject)
    })
    if (next.length === 0) return all
    all.push(...next)
  }
}

/** Chosen in a dialog: a folder comes as its files, each with its place. They go the way of dropped ones. */
export function toDropEntries(files: Iterable<File>): readonly DropEntry[] {
  const top = new Folder()
  for (const file of files) {
    const steps = (file.webkitRelativePath || file.name).split("/")
    let folder = top
    for (const step of steps.slice(0, -1)) folder = folder.below(step)
    folder.files.push(file)
  }
  return top.toEntries()
}

class Folder {
  readonly files: File[] = []
  readonly #folders = new Map<string, Folder>()

  below(name: string): Folder {
    const known = this.#folders.get(name) ?? new Folder()
    this.#folders.set(name, known)
    return known
  }

  toEntries(): readonly DropEntry[] {
    const folders = [...this.#folders].map(([name, folder]): DropEntry => ({
      kind: "folder",
      name,
      list: async () => folder.toEntries()
    }))
    const files = this.files.map((file): DropEntry => ({
      kind: "file",
      name: file.name,
      read: async () => file
    }))
    return [...folders, ...files]
  }
}
