import type {
  EditorAnswer,
  EditorRequest,
  EditorRequestKind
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
    const value = await valueOf(session, request)
    return { id, status: "success", value, media: session.takeMedia() }
  } catch (error) {
    const code = error instanceof PresentationEditorSessionError ? error.code : "editor-failed"
    const message = error instanceof Error ? error.message : "The presentation editor failed."
    return { id, status: "error", code, message, media: session.takeMedia() }
  }
}

type Value = Extract<EditorAnswer, { readonly status: "success" }>["value"]

async function valueOf(
  session: PresentationEditorWorkerSession,
  request: EditorRequest
): Promise<Value> {
  switch (request.kind) {
    case "open":
      return { kind: "open", ...(await session.open(request.pptx, request.maxPptxBytes)) }
    case "applyIntent":
      return { kind: "applyIntent", ...(await session.applyIntent(request.intent)) }
    case "serialize":
      return { kind: "serialize", ...(await session.serialize()) }
    case "drawSlides":
      return { kind: "drawSlides", drawings: await session.drawSlides(request.slideIds) }
    case "previewText":
      return { kind: "previewText", ...(await session.previewText(request)) }
    default:
      return refuse(request.kind)
  }
}

function refuse(kind: EditorRequestKind): never {
  throw new PresentationEditorSessionError("editor-failed", `Nobody answers "${kind}" yet.`)
}

/** A saved deck goes to the page without a copy when its bytes own their memory. */
export function transferablesOf(answer: EditorAnswer): ArrayBuffer[] {
  if (answer.status !== "success" || answer.value.kind !== "serialize") return []
  const { buffer, byteLength } = answer.value.pptx
  return buffer instanceof ArrayBuffer && buffer.byteLength === byteLength ? [buffer] : []
}
