import { isRecord } from "#shared/helpers/values/isRecord.ts"

export interface OutputTabInput {
  /** The tab with the output that was opened last from the list. */
  readonly previewTabId: string | null
}

export const isOutputTabInput = (input: unknown): input is OutputTabInput =>
  isRecord(input) && (input.previewTabId === null || typeof input.previewTabId === "string")

/** Null for a list from which nothing was opened. */
export const outputTabInputOf = (input: unknown): OutputTabInput | null =>
  isOutputTabInput(input) ? input : null
