/*
 * Turns an Excel workbook into text for the assistant, or into a refusal that says what to tell
 * the user. The bytes are hashed first, and a match with the last conversion answers at once;
 * otherwise readWorkbookText does the work. The one remembered result is shared by all calls in
 * the process.
 */
import { createHash } from "node:crypto"
import { extname } from "node:path"
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { ToolRefusalError } from "../../calls/toolErrors.ts"
import { readWorkbookText, type WorkbookRead } from "./readWorkbookText.ts"
import { UnsupportedFormatError } from "./UnsupportedFormatError.ts"

const PREVIEW_ADVICE =
  "Work from this preview. For the data it leaves out, ask the user to save the sheets they need as CSV files next to the workbook."
const UNREAD_ADVICE =
  "Tell the user you can't read it directly, and suggest saving the sheets they need as CSV files next to it."

/**
 * In lower case and with the dot, as isExcelWorkbookPath compares them: "Plan.XLSX" gives ".xlsx"
 * and matches, "plan.xls" doesn't.
 */
const WORKBOOK_EXTENSIONS: ReadonlySet<string> = new Set([".xlsx", ".xlsm", ".xltx", ".xltm"])

/** Long texts are read in parts, each by a call of its own: the workbook is converted once. */
let lastConverted: { readonly digest: string; readonly text: string } | null = null

export function isExcelWorkbookPath(path: string): boolean {
  return WORKBOOK_EXTENSIONS.has(extname(path).toLowerCase())
}

/** The workbook as text, or a preview of it. Refuses one that can't be read, with words for the assistant. */
export async function convertFolderWorkbook(
  filePath: string,
  bytes: Uint8Array,
  signal?: AbortSignal
): Promise<string> {
  // The key is the content, not the path: an edited file is converted anew, while a copy under
  // another name is a hit.
  const digest = createHash("sha256").update(bytes).digest("hex")
  if (lastConverted?.digest === digest) return lastConverted.text
  const workbook = await readWorkbookText(bytes, {
    previewAdvice: PREVIEW_ADVICE,
    ...(signal && { signal })
  })
  // A preview arrives as "text" too and is remembered like a whole workbook. Refusals are not, so
  // the next call tries again.
  if (workbook.type === "text") {
    lastConverted = { digest, text: workbook.text }
    return workbook.text
  }
  const message = `${describeUnreadWorkbook({ filePath, workbook })} ${UNREAD_ADVICE}`
  // UnsupportedFormatError extends ToolRefusalError, so code that tells them apart has to test for
  // it first.
  throw workbook.type === "unreadable"
    ? new ToolRefusalError(message)
    : new UnsupportedFormatError(message)
}

function describeUnreadWorkbook({
  filePath,
  workbook
}: {
  readonly filePath: string
  readonly workbook: Exclude<WorkbookRead, { readonly type: "text" }>
}): string {
  return workbook.type === "too_large"
    ? `${filePath} is an Excel workbook (${formatByteSize(workbook.sizeBytes)}) too large or complex to convert into text here.`
    : `${filePath} couldn't be read as an Excel workbook. It may be damaged or protected by a password.`
}
