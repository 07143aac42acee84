import type { LocalMountFs } from "../../disk-access/index.ts"

/** The shared folders on disk, as the assistant may read and change them. By folder paths. */
export type LayerDisk = Pick<
  LocalMountFs,
  | "names"
  | "lstat"
  | "list"
  | "readFile"
  | "openFile"
  | "readLink"
  | "checkReadScope"
  | "checkVisible"
  | "checkChange"
  | "checkExcludedChange"
  | "checkExcludedInside"
  | "checkExcludedTransfer"
>
