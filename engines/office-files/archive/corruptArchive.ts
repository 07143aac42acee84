/*
 * Builds the refusal for damaged archives; callers throw it themselves.
 */
import { XlsxRefusalError } from "./XlsxRefusalError.ts"

export const corruptArchive = (message: string, cause?: unknown): XlsxRefusalError =>
  new XlsxRefusalError("corrupt_archive", message, { cause })
