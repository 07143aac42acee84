import type { IFileSystem } from "just-bash"

/** The files that people share, by their mount paths; all reads go through the layer's checks. */
export type FolderFileSystem = Pick<
  IFileSystem,
  "stat" | "readFileBuffer" | "writeFile" | "mkdir" | "readdir" | "readdirWithFileTypes"
>

export interface FolderFile {
  readonly fileSystem: Pick<FolderFileSystem, "stat" | "readFileBuffer">
  /** As the assistant has named it: refusals show it. */
  readonly filePath: string
}
