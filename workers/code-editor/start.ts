/** What the code editor does beside the page: it compares texts and looks for words. */
import "monaco-editor/editor/editor.worker.js"
