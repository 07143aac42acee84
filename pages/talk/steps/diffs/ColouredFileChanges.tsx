/*
 * Draws file edits as highlighted diffs in one scrolling box. Loading the module registers a light
 * and a dark theme, which the options of each diff then name. For each operation `toFileDiff`
 * supplies the diff and tells whether its line numbers are known. Two functions then set
 * `tabindex` on the drawn elements themselves, so that the keyboard reaches what scrolls.
 */
import { registerCustomTheme } from "@pierre/diffs"
import { FileDiff, Virtualizer } from "@pierre/diffs/react"
import { useMemo } from "react"
import { codeThemes } from "../../../base/code-editor/index.ts"
import { useSivoThemeType } from "../../../base/design-system/index.ts"
import type { FileChangesProps } from "../details/FileChangeDetails.tsx"
import { FileHeading } from "../details/FileHeading.tsx"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { withKeys } from "../withKeys.ts"
import { toFileDiff } from "./toFileDiff.ts"
import "./diffs.css"

/**
 * Registration and options both take the names from here, as they must agree.
 */
const theme = { light: "oska-diff-light", dark: "oska-diff-dark" }
// `name` comes after the spread, so it replaces the name of the editor's theme in the copy.
registerCustomTheme(theme.light, async () => ({ ...codeThemes.light, name: theme.light }))
registerCustomTheme(theme.dark, async () => ({ ...codeThemes.dark, name: theme.dark }))

/** The component would mix these colours with the page's. */
const unsafeCSS = `
  [data-line-type=change-addition] { --diffs-computed-diff-line-bg: var(--bg-diff-added) !important; }
  [data-line-type=change-deletion] { --diffs-computed-diff-line-bg: var(--bg-diff-removed) !important; }
`

/** Edits as code, with the words that have changed. Only what is in sight is drawn. */
export function ColouredFileChanges({ operations, endMark }: FileChangesProps) {
  // The `Virtualizer` must stay the first element in here: `letKeyboardScroll` gives the tab stop
  // to the first child.
  return (
    <div ref={letKeyboardScroll}>
      <Virtualizer className="sivo-step-diffs max-h-100 overflow-auto overscroll-contain py-2.5">
        {withKeys(operations, ({ uri }) => uri).map(([key, operation]) => (
          <section key={key} aria-label={operation.fileName}>
            {operations.length > 1 && <FileHeading operation={operation} among={operations} />}
            <ColouredFile operation={operation} wrapsLines={endMark !== undefined} />
          </section>
        ))}
        {endMark}
      </Virtualizer>
    </div>
  )
}

/** The component's own box scrolls, and takes no attributes. */
function letKeyboardScroll(around: HTMLDivElement | null): void {
  // React calls a ref with null when the element goes away.
  around?.firstElementChild?.setAttribute("tabindex", "0")
}

/** Lines as long as they are scroll by themselves. */
function letKeyboardReachLineEnds({ shadowRoot }: HTMLElement): void {
  // The code lies in a shadow root, which a query on the element itself would not enter.
  for (const code of shadowRoot?.querySelectorAll<HTMLElement>("[data-code]") ?? []) {
    // This runs after each drawing, so code that fits by now loses the tab stop it had before.
    if (code.scrollWidth > code.clientWidth) code.tabIndex = 0
    else code.removeAttribute("tabindex")
  }
}

interface ColouredFileProps {
  readonly operation: FileOperationDisplay
  /**
   * Set when the list has an `endMark`. Long lines then wrap instead of scrolling.
   */
  readonly wrapsLines: boolean
}

function ColouredFile({ operation, wrapsLines }: ColouredFileProps) {
  const themeType = useSivoThemeType()
  // Comparing long texts is costly, so the result is kept for as long as the same operation object
  // comes in.
  const change = useMemo(() => toFileDiff(operation), [operation])
  const hasLineNumbers = change?.hasLineNumbers
  // Depends on the flag rather than on `change`, so a new diff with the same flag keeps the same
  // options object.
  const options = useMemo(
    () =>
      ({
        theme,
        themeType,
        diffStyle: "unified",
        overflow: wrapsLines ? "wrap" : "scroll",
        diffIndicators: "classic",
        hunkSeparators: "simple",
        lineDiffType: "word",
        disableFileHeader: true,
        unsafeCSS,
        onPostRender: letKeyboardReachLineEnds,
        disableLineNumbers: !hasLineNumbers
      }) as const,
    [themeType, hasLineNumbers, wrapsLines]
  )
  // Without a diff nothing is drawn here, but the hooks above have still run, as they must.
  return change && <FileDiff fileDiff={change.diff} options={options} disableWorkerPool />
}
