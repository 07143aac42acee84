/*
 * Runs the worker that edits presentations: it provides the shipped fonts, makes one session, and
 * answers each message from the page out of that session, which therefore keeps its state between
 * requests.
 */
import type { EditorAnswer, EditorRequest } from "#shared/records/presentations/editorMessages.ts"
import {
  loadPresentationFonts,
  provideShippedFontModules
} from "../presentation-fonts/loadPresentationFonts.ts"
import { loadSystemFont } from "../presentation-fonts/loadSystemFont.ts"
import { answerRequest } from "./answerRequest.ts"
import { PresentationEditorWorkerSession } from "./PresentationEditorWorkerSession.ts"

provideShippedFontModules()
const session = new PresentationEditorWorkerSession({
  fontSources: { loadFonts: loadPresentationFonts, loadSystemFont },
  // In one expression, or the build takes the worker for a picture.
  startDiagramRouter: () =>
    new Worker(new URL("../diagram-router/start.ts", import.meta.url), { type: "module" })
})
// Does not wait for earlier requests, so answers are posted in the order in which they are ready.
addEventListener("message", ({ data }: MessageEvent<EditorRequest>) => {
  void answerRequest(session, data).then((answer: EditorAnswer) => postMessage(answer))
})
