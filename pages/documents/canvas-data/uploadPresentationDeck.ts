import { PRESENTATION_PPTX_MEDIA_TYPE } from "#shared/records/canvas/canvasFileNames.ts"
import { apiWithoutReact } from "../../service/query/index.ts"
import { uploadFileWithProgress } from "../../service/storage-transfer/index.ts"

export interface DeckUpload {
  readonly chatId: string
  readonly canvasId: string
  readonly canvasVersion: number
  readonly pptx: Blob
  /** The change that will name the deck. One that would be refused is refused before the bytes go. */
  readonly save: "create" | "update"
}

/** Brings a deck to the file store, for the change that names it by its `ref`. */
export async function uploadPresentationDeck({
  pptx,
  ...upload
}: DeckUpload): Promise<{ readonly ref: string }> {
  const { ref, url } = await apiWithoutReact.canva.startPresentationDeckUpload.mutate({
    ...upload,
    deckBytes: pptx.size
  })
  await uploadFileWithProgress({
    method: "PUT",
    url,
    headers: { "Content-Type": PRESENTATION_PPTX_MEDIA_TYPE },
    withCredentials: true,
    data: pptx,
    uploadIndex: 0
  })
  return { ref }
}
