import { Option, Schema } from "effect"

export interface FolderRecords<Folder> {
  readonly readable: readonly Folder[]
  /** As they are stored. A newer version of the app may have written them. */
  readonly unreadable: readonly unknown[]
}

/** The records of a stored list, whatever stands there. */
export function readFolderRecords<Folder, Encoded>(
  value: unknown,
  schema: Schema.Codec<Folder, Encoded>
): FolderRecords<Folder> {
  const items: readonly unknown[] = Array.isArray(value) ? value : []
  const decode = Schema.decodeUnknownOption(schema)
  const read = items.map((item) => ({ item, folder: decode(item) }))
  return {
    readable: read.flatMap(({ folder }) => Option.toArray(folder)),
    unreadable: read.flatMap(({ item, folder }) => (Option.isNone(folder) ? [item] : []))
  }
}
