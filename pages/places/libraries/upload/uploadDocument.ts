/*
 * Sends one document, a file or the address of a page, to a library and reports how that goes as
 * UploadState values. The request is a mutation built straight on the query client's cache, so it
 * has retries without a mounted component. Whatever it throws is turned into a state before
 * uploadDocument hands it on. The caller's id travels along as documentId, and takeBackDocument
 * deletes by the same id, so no answer is needed to know what to remove.
 */
import { libraryDocumentRefusalSchema } from "#shared/service/libraryDocumentRefusal.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import {
  apiWithoutReact,
  extractProcedureErrorDetails,
  queryClient,
  readRetryDelayMs,
  shouldRetryRead
} from "../../../service/query/index.ts"
import {
  convertConvertibleImageFileOrThrow,
  ConvertibleImageResolutionError
} from "../../../talk/attachments/index.ts"
import { refreshLibrary } from "../reads.ts"
import { mayHaveArrived, UploadState } from "./UploadState.ts"

export type NewDocument = {
  readonly libraryId: string
  /** The row's. The document has it, too, so that a file which is sent twice is there once. */
  readonly id: string
  readonly onState: (state: UploadState) => void
} & (
  | { readonly kind: "file"; readonly file: File }
  | { readonly kind: "url"; readonly url: string }
)

/** Adds a document to a library, and tells how that goes. It never rejects. */
export async function uploadDocument(document: NewDocument): Promise<void> {
  const { libraryId, onState } = document
  // Goes false when the account changes. The request may still end after that, but its state is
  // dropped and no library is refreshed.
  let isOwn = true
  onState(UploadState.UPLOADING)
  // Both outcomes become a state here, so the await below can't throw. That covers a picture that
  // fails to convert, too, as send does this inside its promise.
  const sending = send(document).then(() => UploadState.SUCCESS, toUploadState)
  // The next account hears nothing of it.
  const end = keepForAccount({ save: () => sending, reset: () => void (isOwn = false) })
  const state = await sending
  end()
  if (!isOwn) return
  onState(state)
  if (mayHaveArrived(state)) void refreshLibrary(libraryId)
}

/** Takes a document out again that may still be on its way, or has arrived without an answer. */
export async function takeBackDocument(libraryId: string, documentId: string): Promise<void> {
  const removal = queryClient.getMutationCache().build(queryClient, {
    mutationKey: ["library", "take back document"],
    gcTime: 0,
    retry: shouldRetryRead,
    retryDelay: readRetryDelayMs,
    mutationFn: () =>
      apiWithoutReact.library.deleteDocuments.mutate({ libraryId, documentIds: [documentId] })
  })
  // A failed removal is swallowed: the refresh that follows shows what the library really holds.
  await removal.execute(undefined).catch(() => {})
  await refreshLibrary(libraryId)
}

async function send(document: NewDocument): Promise<void> {
  const { libraryId, id: documentId } = document
  const form = new FormData()
  // Built once, outside of mutationFn, so that a retry sends the same converted file under the
  // same documentId. For a page the form stays empty and unused.
  if (document.kind === "file") {
    form.set("libraryId", libraryId)
    form.set("documentId", documentId)
    form.set("file", await convertPicture(document.file))
  }
  const upload = queryClient.getMutationCache().build(queryClient, {
    mutationKey: ["library", "add document"],
    gcTime: 0,
    // Who is too fast is told so, and decides.
    retry: (count, error) =>
      toUploadState(error) !== UploadState.RATE_LIMITED && shouldRetryRead(count, error),
    retryDelay: readRetryDelayMs,
    mutationFn: () =>
      document.kind === "file"
        ? apiWithoutReact.library.uploadDocument.mutate(form)
        : apiWithoutReact.library.addWebpage.mutate({ libraryId, documentId, url: document.url })
  })
  await upload.execute(undefined)
}

class UnreadablePicture extends Error {}

async function convertPicture(file: File): Promise<File> {
  try {
    return await convertConvertibleImageFileOrThrow(file)
  } catch (cause) {
    // Passed on unwrapped, as toUploadState tells a picture that is too large from one that can't
    // be read by the class of the error.
    if (cause instanceof ConvertibleImageResolutionError) throw cause
    throw new UnreadablePicture(file.name, { cause })
  }
}

/**
 * Goes from the specific to the general: errors of the conversion, then the code of the answer,
 * then its reason. An error without details has neither code nor reason and ends as
 * INTERNAL_ERROR, provided the schema finds no refusal in it.
 */
export function toUploadState(error: unknown): UploadState {
  if (error instanceof ConvertibleImageResolutionError) return UploadState.IMAGE_TOO_LARGE
  if (error instanceof UnreadablePicture) return UploadState.FAIL_OPEN_IMAGE
  const { code, reason } = extractProcedureErrorDetails(error) ?? {}
  if (code === "TOO_MANY_REQUESTS") return UploadState.RATE_LIMITED
  if (code === "PAYLOAD_TOO_LARGE") return UploadState.FILE_TOO_LARGE
  return libraryDocumentRefusalSchema.safeParse(reason).data ?? UploadState.INTERNAL_ERROR
}
