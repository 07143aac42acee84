import type {
  Annotation as SentAnnotation,
  ResolvedResource
} from "#shared/service/code/content.ts"
import { inferFileTypeFromNameAndMimeType } from "../../../talk/attachments/index.ts"
import {
  buildUploadedLocalFile,
  type ChatInputRecord,
  type LocalFile,
  type UploadReference
} from "../../../talk/composer/index.ts"
import { toMessageFileReference, type AttachmentChunk } from "../../session/index.ts"

type UploadedFor = Extract<UploadReference, { referenceType: "message_file" }>["uploadedFor"]

export interface RewoundAttachment {
  readonly resource: AttachmentChunk
  /** As the service knows it, once it was asked. */
  readonly resolved?: ResolvedResource | undefined
}

export interface RewoundMessage {
  readonly text: string
  readonly attachments: readonly RewoundAttachment[]
  readonly annotations?: readonly SentAnnotation[] | undefined
  /** Of a message that did not arrive: nobody else can bring its files along. */
  readonly uploadedFor?: UploadedFor | undefined
}

/** A message that was taken back, as its author finds it in the composer. */
export const composerDataForRewoundMessage = (
  draft: ChatInputRecord,
  { text, attachments, annotations = [], uploadedFor }: RewoundMessage
): ChatInputRecord => ({
  ...draft,
  message: text === "" ? [] : [{ type: "text", content: text }],
  annotations: annotations.map(({ comment, label, target }) => ({
    id: crypto.randomUUID(),
    comment,
    ...(label !== undefined && { label }),
    ...(target && { target })
  })),
  files: attachments.flatMap((attachment) => composerFile(attachment, uploadedFor)),
  transcriptionsMetadata: null
})

/** The service has the file already: it goes along by its name, and nothing is uploaded again. */
function composerFile(
  { resource, resolved }: RewoundAttachment,
  uploadedFor: UploadedFor | undefined
): LocalFile[] {
  const isGone = resolved && (resolved.kind !== "attachment" || resolved.status !== "available")
  if (isGone) return []
  const { preview } = resource
  const display = resolved ? resolved.display : preview
  const url = resolved ? resolved.url : preview?.uri
  const { name = "file", mimeType = "application/octet-stream", size = 0 } = display ?? {}
  return [
    buildUploadedLocalFile({
      localAttachmentId: crypto.randomUUID(),
      reference: {
        referenceType: "message_file",
        reference: toMessageFileReference(resource),
        ...(uploadedFor && { uploadedFor })
      },
      ...(url !== undefined && { preview: { type: "browser_read_url", url } }),
      type: inferFileTypeFromNameAndMimeType({ fileName: name, mimeType }),
      name,
      mimeType,
      size,
      b64Data: ""
    })
  ]
}
