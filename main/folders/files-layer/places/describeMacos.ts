/*
 * Turns what a call has met of macOS's prompts, as its MacosRecord holds it, into words for the
 * assistant and into diagnostics. An open prompt goes before a refusal, and either becomes a
 * failure that replaces the tool's result. The diagnostics are added to a result instead, and
 * carry kinds of places and answers but no paths.
 */
import {
  encodeFileToolFailure,
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { withCallDiagnostics } from "../transfers/callDiagnostics.ts"
import type { MacosRecord } from "./macosCalls.ts"

const WAITING_FOR_MACOS_CODE = "waiting_for_macos"
const BLOCKED_BY_MACOS_CODE = "blocked_by_macos"

const ANSWER_THE_PROMPT =
  "Tell the user to answer the prompt of macOS, and make the call again when they have."

type Access = "read" | "change"

/** The failure to answer with in place of a tool's result. Null when the result stands. */
export function describeMacosFailure({
  toolName,
  result,
  record
}: {
  readonly toolName: string
  readonly result: FileToolResult
  readonly record: MacosRecord
}): FileToolResult | null {
  const { edit, writeFile } = FILES_LAYER_TOOL_NAMES
  const access = toolName === edit || toolName === writeFile ? "change" : "read"
  const details = { tool: toolName }
  // This doesn't look at isError: a tool may have caught the EPERM and come back with a result
  // that lacks those files.
  if (record.stoppedOn !== null) {
    const message = describeMacosWait({ place: record.stoppedOn.place, access })
    return encodeFileToolFailure({ code: WAITING_FOR_MACOS_CODE, message, details })
  }
  // A Set keeps the order of insertion, so with Desktop refused before Documents only Desktop is
  // named.
  const [place] = record.refused
  // A call that got over the refusal keeps its own result.
  if (place === undefined || result.isError !== true) return null
  const message = describeMacosRefusal({ place, access })
  return encodeFileToolFailure({ code: BLOCKED_BY_MACOS_CODE, message, details })
}

function describeMacosWait({
  place,
  access
}: {
  readonly place: string
  readonly access: Access
}): string {
  return access === "read"
    ? `macOS is asking the user whether Oska may read \`${place}\`, so nothing was read yet. ${ANSWER_THE_PROMPT}`
    : `macOS is asking the user whether Oska may change files in \`${place}\`, so nothing changed on their computer yet. ${ANSWER_THE_PROMPT}`
}

function describeMacosRefusal({
  place,
  access
}: {
  readonly place: string
  readonly access: Access
}): string {
  const what = access === "read" ? `read \`${place}\`` : `change files in \`${place}\``
  return `macOS doesn't let Oska ${what}. The user can allow it in the system's settings, under "Privacy & Security", "Files and Folders". Tell them if the task needs it.`
}

export function withPlaceDiagnostics(
  result: FileToolResult,
  { placeKinds, macosAnswers }: Pick<MacosRecord, "placeKinds" | "macosAnswers">
): FileToolResult {
  const hasAnswers = Object.keys(macosAnswers).length > 0
  if (placeKinds.size === 0 && !hasAnswers) return result
  // Sorting makes the same kinds read the same, in whatever order the call met them. Spreading
  // false adds no key.
  return withCallDiagnostics(result, {
    ...(placeKinds.size > 0 && { placeKinds: [...placeKinds].toSorted() }),
    ...(hasAnswers && { macosAnswers })
  })
}
