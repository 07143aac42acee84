import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"

/** The documents that the latest answer of a chat has written so far. */
export interface StreamedCanvas {
  readonly answerKey: string
  /** The last one that was told. */
  readonly canva: CanvasRecord
  readonly canvaIds: ReadonlySet<string>
  /** Its draft has become a record, which whoever shows the draft has to take over. */
  readonly isMovePending: boolean
  /** The user has closed the answer's documents and does not want them to open again. */
  readonly isDismissed: boolean
}

export interface StreamedCanvasNews extends StreamedCanvas {
  /** Nothing of this answer was told before: a quick one is over at once. */
  readonly isFirst: boolean
}

const byChat = new Map<string, StreamedCanvas>()
/** Chats with documents that nobody has taken up yet, and whether they are the first of their answer. */
const news = new Map<string, { readonly isFirst: boolean }>()
const listeners = new Listeners()

keepForAccount({
  reset() {
    byChat.clear()
    news.clear()
  }
})

export function recordStreamedCanva(canva: CanvasRecord, kind: "draft" | "saved"): void {
  const answerKey = getAnswerKey(canva)
  const known = byChat.get(canva.chatId)
  const isSameAnswer = known?.answerKey === answerKey
  byChat.set(canva.chatId, {
    answerKey,
    canva,
    canvaIds: new Set([...(isSameAnswer ? known.canvaIds : []), canva.id]),
    isMovePending: kind === "saved",
    isDismissed: isSameAnswer && known.isDismissed
  })
  const isFirst = !isSameAnswer || news.get(canva.chatId)?.isFirst === true
  news.set(canva.chatId, { isFirst })
  listeners.tell()
}

/** Somebody has closed a document beside the chat, or opened it there again. */
export function setStreamedCanvaDismissed(
  chatId: string,
  canvaId: string,
  isDismissed: boolean
): void {
  const known = byChat.get(chatId)
  if (!known?.canvaIds.has(canvaId) || known.isDismissed === isDismissed) return
  byChat.set(chatId, { ...known, isDismissed })
}

export const getStreamedCanvas = (chatId: string): StreamedCanvas | undefined => byChat.get(chatId)

/** What a chat's answer has written since this was last asked. */
export function takeStreamedCanvas(chatId: string): StreamedCanvasNews | undefined {
  const taken = news.get(chatId)
  const streamed = byChat.get(chatId)
  news.delete(chatId)
  return taken && streamed && { ...streamed, ...taken }
}

/** Calls back when an answer has written more, in any chat. */
export function subscribeToStreamedCanvas(listener: () => void): () => void {
  return listeners.subscribe(listener)
}

/** Names the answer that wrote the document. */
export const getAnswerKey = ({ chatId, messageId, messageVersion }: CanvasRecord): string =>
  `${chatId}/${messageId}@${messageVersion}`
