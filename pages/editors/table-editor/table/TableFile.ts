import type { TableLimits } from "../../../parts/previews/index.ts"
import type { MalformedTableReason } from "../markdown/parseMarkdownTableWithStatus.ts"
import type { TableData } from "./TableData.ts"
import type { TableWriting } from "./TableWriting.ts"

/** A file that holds one table. */
export interface TableFile {
  readonly data: TableData
  readonly writing: TableWriting
  /** What of the file is not in `data`. It stays in the file. */
  readonly limits: TableLimits
  readonly parseError?: MalformedTableReason | undefined
}
