import { z } from "zod"
import { kept, type Account } from "../../../service/kept/index.ts"
import {
  inferFileTypeFromNameAndMimeType,
  type UploadAttachment
} from "../../../talk/attachments/index.ts"
import {
  buildUploadedLocalFile,
  type ChatInputFile,
  type LocalFile
} from "../../../talk/composer/index.ts"
import type { OutboxFile } from "../outbox/OutboxMessage.ts"

const fileSchema = z.object({ data: z.instanceof(Blob) })

/** In characters as Unicode counts them. */
const MAX_FILE_NAME_LENGTH = 255

/** The bytes of files in composers, until their message takes them. */
export const keptFiles = kept("bot files", fileSchema, { limit: 100, days: 60 })

const referenceOf = (id: string) =>
  ({ referenceType: "message_file", reference: { type: "bot_file", id } }) as const

/** A file stays here until its message goes: so one can be attached without a connection. */
export const keepFile =
  (account: Account): UploadAttachment =>
  async ({ localAttachmentId: id, data }) => {
    keptFiles(account).write(id, { data })
    return { status: "uploaded", reference: referenceOf(id) }
  }

export const contentOf = (account: Account, file: ChatInputFile): Blob | null =>
  (file.is === "local-file" && keptFiles(account).read(file.localAttachmentId)?.data) || null

/** What a message takes along. Null for a file whose bytes are gone. */
export function takeFile(account: Account, file: ChatInputFile): OutboxFile | null {
  const data = contentOf(account, file)
  if (file.is !== "local-file" || !data) return null
  const { name, mimeType, size } = file
  return {
    name: Array.from(name).slice(0, MAX_FILE_NAME_LENGTH).join(""),
    mimeType: mimeType || "application/octet-stream",
    size,
    uri: null,
    data
  }
}

/** The other way: a message comes back into its composer. */
export function bringFileBack(
  account: Account,
  { name, mimeType, size, data }: OutboxFile
): LocalFile | null {
  if (!data) return null
  const id = crypto.randomUUID()
  keptFiles(account).write(id, { data })
  return buildUploadedLocalFile({
    localAttachmentId: id,
    type: inferFileTypeFromNameAndMimeType({ fileName: name, mimeType }),
    name,
    mimeType,
    size,
    b64Data: "",
    reference: referenceOf(id)
  })
}

/** The outbox has them now, or nobody wants them. */
export function forgetFiles(account: Account, files: readonly ChatInputFile[]): void {
  for (const file of files) {
    if (file.is === "local-file") keptFiles(account).forget(file.localAttachmentId)
  }
}
