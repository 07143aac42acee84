/** What one save can hold. A cell that is only named costs a few bytes, one with its content up to 32 KB. */
export const SPREADSHEET_CHANGE_LIMITS = {
  /** The last row and column that a file can name. */
  maxRows: 1_048_576,
  maxColumns: 16_384,
  /** Heights are told row by row, and somebody may set those of a long table at once. */
  maxChanges: 100_000,
  maxRepresentedCells: 1_000_000,
  maxBatchBytes: 32_000_000
} as const
