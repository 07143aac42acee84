/*
 * Puts the editor component together and sets it up. The first import brings the core, and those
 * without a name register features and languages as they load, so what is not imported here is not
 * in the editor. `prepareEditorModule` then adds the worker, the script settings, the fallback
 * languages and the fallback themes, and returns the component for `loadEditorModule` to hand on.
 * It must run before an editor is created, as that one may ask for a worker and a theme.
 */
import * as monaco from "monaco-editor/editor/editor.api.js"
import "monaco-editor/features/bracketMatching/register.js"
import "monaco-editor/features/clipboard/register.js"
import "monaco-editor/features/codicon/register.js"
import "monaco-editor/features/comment/register.js"
import "monaco-editor/features/contextmenu/register.js"
import "monaco-editor/features/cursorUndo/register.js"
import "monaco-editor/features/diffEditor/register.js"
import "monaco-editor/features/find/register.js"
import "monaco-editor/features/folding/register.js"
import "monaco-editor/features/indentation/register.js"
import "monaco-editor/features/linesOperations/register.js"
import "monaco-editor/features/longLinesHelper/register.js"
import "monaco-editor/features/multicursor/register.js"
import "monaco-editor/features/placeholderText/register.js"
import "monaco-editor/features/smartSelect/register.js"
import "monaco-editor/features/stickyScroll/register.js"
import "monaco-editor/features/toggleTabFocusMode/register.js"
import "monaco-editor/features/wordHighlighter/register.js"
import "monaco-editor/features/wordOperations/register.js"
import "monaco-editor/languages/definitions/register.all.js"
import { defineFallbackThemes } from "../colours/defineFallbackThemes.ts"
import { configureMinimalLanguageSupport } from "./configureMinimalLanguageSupport.ts"
import { registerFallbackLanguages } from "./registerFallbackLanguages.ts"

/** The editor component, ready for the first editor. Only `loadEditorModule` imports this file. */
export function prepareEditorModule(): typeof monaco {
  // It compares texts and finds words there.
  self.MonacoEnvironment = {
    // The editor calls this when it first needs a worker. The arguments are ignored, so whatever
    // kind it asks for, it gets the same script. The URL stands directly inside `new Worker`, the
    // form in which bundlers find a worker's file and build it.
    getWorker: () =>
      new Worker(new URL("../../../../workers/code-editor/start.ts", import.meta.url), {
        type: "module"
      })
  }
  configureMinimalLanguageSupport(monaco)
  registerFallbackLanguages(monaco)
  defineFallbackThemes(monaco)
  return monaco
}
