/*
 * Turns one request into one answer with the same id. The kind of the request picks a handler from
 * a table, which unpacks the ask, calls the session and wraps bare results in an object. Success
 * and failure both carry the media that the session holds by then.
 */
import type {
  EditorAnswer,
  EditorRequest,
  EditorRequestKind,
  EditorRequests
} from "#shared/records/presentations/editorMessages.ts"
import { PresentationEditorSessionError } from "./PresentationEditorSessionError.ts"
import type { PresentationEditorWorkerSession } from "./PresentationEditorWorkerSession.ts"

/** Never rejects: what can't be done is an answer, too. */
export async function answerRequest(
  session: PresentationEditorWorkerSession,
  request: EditorRequest
): Promise<EditorAnswer> {
  const { id } = request
  try {
    // Without the await here, a rejected promise would slip past the catch.
    const answer = await answers[request.kind](session, request as never)
    const value = { kind: request.kind, ...answer } as Value
    return { id, status: "success", value, media: session.takeMedia() }
  } catch (error) {
    // Errors of other classes have no code that the page knows, but their message is kept.
    const code = error instanceof PresentationEditorSessionError ? error.code : "editor-failed"
    const message = error instanceof Error ? error.message : "The presentation editor failed."
    // Taking media needs no open deck: without one the list is empty, so a failed first open is
    // answered as well.
    return { id, status: "error", code, message, media: session.takeMedia() }
  }
}

const answers: {
  readonly [Kind in EditorRequestKind]: (
    session: PresentationEditorWorkerSession,
    ask: EditorRequests[Kind]["ask"]
  ) => EditorRequests[Kind]["answer"] | Promise<EditorRequests[Kind]["answer"]>
} = {
  open: async (session, { pptx, maxPptxBytes }) => await session.open(pptx, maxPptxBytes),
  applyIntent: async (session, { intent }) => await session.applyIntent(intent),
  copy: async (session, { targets }) => ({ clipboard: await session.copy(targets) }),
  copySlide: async (session, { slideId }) => await session.copySlide(slideId),
  async serialize(session) {
    const { pptx, durationMs } = await session.serialize()
    // Bytes would hold up the page each time that they go on to the disk or the service.
    return { pptx: new Blob([pptx]), durationMs }
  },
  drawSlides: async (session, { slideIds }) => await session.drawSlides(slideIds),
  describeDeck: (session) => ({ deck: session.describeDeck() }),
  describeShow: async (session) => ({ slides: await session.describeShow() }),
  previewText: async (session, ask) => await session.previewText(ask),
  routeDiagrams: async (session, ask) => ({ routes: await session.routeDiagrams(ask) })
}

type Value = Extract<EditorAnswer, { readonly status: "success" }>["value"]
