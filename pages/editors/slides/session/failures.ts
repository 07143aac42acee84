import { captureMessage } from "../../../base/telemetry/index.ts"
import { PresentationEditorClientError, type ClientErrorCode } from "./PresentationEditorClient.ts"

/** Why a deck doesn't open, as its reader is told. */
export type EditorOpenFailure = "worker-failed" | "too-large" | "too-many-slides" | "open-failed"

export function presentationEditorFailure(error: unknown): EditorOpenFailure {
  if (!(error instanceof PresentationEditorClientError)) return "open-failed"
  if (error.code === "worker-failed" || error.code === "too-many-slides") return error.code
  return error.code === "pptx-too-large" ? "too-large" : "open-failed"
}

/** Tells the makers that nobody can work on a deck. */
export function reportEditorFailure(error: unknown): void {
  const extra = presentationEditorErrorProperties(error)
  captureMessage("The presentation editor has failed", { level: "error", extra })
}

const reportedCodes: ReadonlySet<ClientErrorCode> = new Set([
  "editor-failed",
  "editor-not-open",
  "invalid-selection",
  "pptx-too-large",
  "runtime-not-ready",
  "stale-shape-target",
  "stale-text-target",
  "too-many-slides",
  "unexpected-response"
])

/** What a report of a failure says. Never a word of the deck. */
export function presentationEditorErrorProperties(
  error: unknown
): Readonly<Record<string, string | null>> {
  if (!(error instanceof PresentationEditorClientError)) return { error_code: "unknown" }
  const { code, message, workerFailure } = error
  if (code === "worker-failed") {
    return { error_code: code, error_message: message, worker_failure: workerFailure }
  }
  return { error_code: reportedCodes.has(code) ? code : "other" }
}
