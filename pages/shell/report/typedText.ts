/**
 * Where people write, or see what programs of theirs have written. Reports tell nothing of what stands in there.
 */
export const TYPED_TEXT_SELECTOR = [
  "textarea",
  '[contenteditable]:not([contenteditable="false"])',
  ".monaco-editor",
  ".xterm"
].join()

/** Stands on what belongs to the report itself: no picture shows it, and nobody can pick it. */
export const REPORT_UI_ATTRIBUTE = "data-report-ui"
