import type { editor } from "monaco-editor/editor/editor.api.js"
import type { GitViewState } from "#shared/desktop/modules/index.ts"

/** How two versions of a file are shown. */
export function diffEditorOptions(
  diffStyle: GitViewState["diffStyle"],
  readOnly: boolean,
  original: string,
  modified: string
): editor.IDiffEditorOptions {
  return {
    readOnly,
    originalEditable: false,
    renderSideBySide: diffStyle === "split",
    useInlineViewWhenSpaceIsLimited: false,
    renderOverviewRuler: true,
    renderMarginRevertIcon: false,
    renderGutterMenu: false,
    lineDecorationsWidth: 10,
    lineNumbersMinChars: lineNumberChars(original, modified),
    padding: { top: 16, bottom: 0 },
    stickyScroll: { enabled: false },
    smoothScrolling: false,
    // Taking such characters out would change a file without being asked.
    unusualLineTerminators: "off"
  }
}

/** Room for the longest number, the same on both sides. */
function lineNumberChars(original: string, modified: string): number {
  return String(Math.max(countLines(original), countLines(modified))).length + 1
}

function countLines(text: string): number {
  let lines = 1
  for (let at = text.indexOf("\n"); at >= 0; at = text.indexOf("\n", at + 1)) lines++
  return lines
}
