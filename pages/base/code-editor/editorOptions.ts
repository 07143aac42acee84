import type { editor } from "monaco-editor/editor/editor.api.js"

/** What every editor of the app has in common. */
export const editorOptions = {
  automaticLayout: true,
  bracketPairColorization: { enabled: true },
  // A real text field: the app's shortcuts leave alone what is typed into one.
  editContext: false,
  fixedOverflowWidgets: true,
  fontFamily: "var(--font-mono)",
  fontLigatures: false,
  guides: { indentation: false },
  hideCursorInOverviewRuler: true,
  lineNumbersMinChars: 3,
  minimap: { enabled: false },
  occurrencesHighlight: "singleFile",
  overviewRulerBorder: false,
  padding: { top: 12, bottom: 12 },
  renderLineHighlight: "none",
  renderWhitespace: "none",
  scrollBeyondLastLine: false,
  scrollbar: {
    // At the end of the text the page around it scrolls on.
    alwaysConsumeMouseWheel: false,
    horizontalScrollbarSize: 10,
    verticalScrollbarSize: 10,
    useShadows: false
  },
  stickyScroll: { enabled: true, maxLineCount: 3 },
  // A menu inside a shadow tree would not get the design's colours.
  useShadowDOM: false,
  // Taking such characters out would change a file without being asked.
  unusualLineTerminators: "off"
} satisfies editor.IEditorOptions
