import { isXlsxRefusal } from "#engines/spreadsheet/index.ts"

/** Edits that nobody could save are thrown away before the workbook is shown anew. */
export class SpreadsheetEditsDiscardedError extends Error {
  override readonly name = "SpreadsheetEditsDiscardedError"
}

/** The patched workbook couldn't be handed on. */
export class SpreadsheetFolderPersistenceError extends Error {
  override readonly name = "SpreadsheetFolderPersistenceError"
  readonly code: string

  constructor(code: string, message: string, options?: ErrorOptions) {
    super(message, options)
    this.code = code
  }
}

/** The worker that writes workbooks didn't do its work. Another try may succeed. */
export class SpreadsheetExportWorkerError extends Error {
  override readonly name = "SpreadsheetExportWorkerError"
  readonly code: "unavailable" | "crashed" | "unreadable"

  constructor(code: SpreadsheetExportWorkerError["code"], message: string, options?: ErrorOptions) {
    super(message, options)
    this.code = code
  }
}

/** This page can't write workbooks at all. */
export class SpreadsheetExportUnavailableError extends Error {
  override readonly name = "SpreadsheetExportUnavailableError"
}

/** Another try in this page would hardly end otherwise. */
export const isExportUnavailable = (error: unknown): boolean =>
  error instanceof SpreadsheetExportUnavailableError ||
  (error instanceof SpreadsheetExportWorkerError && error.code === "unavailable")

/** The file can't take the edits. */
export class SpreadsheetExportRefusalError extends Error {
  override readonly name = "SpreadsheetExportRefusalError"
  readonly code: string

  constructor(code: string, message: string) {
    super(message)
    this.code = code
  }
}

/** The edits couldn't be read from the grid. */
export class SpreadsheetCaptureError extends Error {
  override readonly name = "SpreadsheetCaptureError"
  readonly code: "snapshot-failed" | "legacy-rich-text-font"

  constructor(code: SpreadsheetCaptureError["code"], message: string, options?: ErrorOptions) {
    super(message, options)
    this.code = code
  }
}

/** Names a failure for statistics. */
export function spreadsheetSaveFailureCode(error: unknown): string {
  if (error instanceof SpreadsheetEditsDiscardedError) return "discarded:remount"
  if (error instanceof SpreadsheetFolderPersistenceError) return `persistence:${error.code}`
  if (error instanceof SpreadsheetExportWorkerError) return `worker:${error.code}`
  if (error instanceof SpreadsheetExportRefusalError) return `refusal:${error.code}`
  if (error instanceof SpreadsheetCaptureError) {
    return error.code === "legacy-rich-text-font"
      ? error.code
      : `capture:${specificName(error.cause)}`
  }
  return `export:${specificName(error)}`
}

const specificName = (error: unknown): string =>
  error instanceof Error && error.name !== "Error" ? error.name : "unknown"

/** For the console: no message, for it may quote a cell. */
export function describeSpreadsheetSaveFailure(error: unknown): string {
  if (!(error instanceof Error)) return typeof error
  const code = codeOf(error)
  return code === undefined ? error.name : `${error.name} (${code})`
}

const codeOf = (error: Error): string | undefined =>
  "code" in error && typeof error.code === "string" ? error.code : undefined

/** With the chain of its causes no report becomes endless. */
const MAX_REPORTED_CAUSES = 4

/** The same failure for a report, where no content of a cell may come along with a message. */
export function withoutFileContent(error: unknown, fallbackCode: string, level = 0): Error {
  const code = (error instanceof Error ? codeOf(error) : undefined) ?? fallbackCode
  const isRefusal = error instanceof SpreadsheetExportRefusalError || isXlsxRefusal(error)
  const message = `Spreadsheet save ${isRefusal ? "refused" : "failed"}: ${code}`
  const reported = new Error(message)
  if (!(error instanceof Error)) return reported
  reported.name = error.name
  const frames = (error.stack ?? "").split("\n").filter((line) => /^\s+at /.test(line))
  reported.stack = [`${error.name}: ${message}`, ...frames].join("\n")
  const { cause } = error
  if (cause !== undefined && level < MAX_REPORTED_CAUSES) {
    const causeName = cause instanceof Error ? cause.name : typeof cause
    reported.cause = withoutFileContent(cause, causeName, level + 1)
  }
  return reported
}
