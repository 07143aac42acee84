import { z } from "zod"
import { kept, type Account } from "../../../service/kept/index.ts"
import type { UploadAttachment } from "../../../talk/attachments/index.ts"
import type { ChatInputFile } from "../../../talk/composer/index.ts"
import type { OutboxFile } from "../outbox/OutboxMessage.ts"

const fileSchema = z.object({ data: z.instanceof(Blob) })

/** The bytes of files in composers, until their message takes them. */
const files = kept("bot files", fileSchema, { limit: 100, days: 60 })

/** A file stays here until its message goes: so one can be attached without a connection. */
export const keepFile =
  (account: Account): UploadAttachment =>
  async ({ localAttachmentId: id, data }) => {
    files(account).write(id, { data })
    return {
      status: "uploaded",
      reference: { referenceType: "message_file", reference: { type: "bot_file", id } }
    }
  }

/** What a message takes along. Null for a file whose bytes are gone. */
export function takeFile(account: Account, file: ChatInputFile): OutboxFile | null {
  if (file.is !== "local-file") return null
  const { localAttachmentId, name, mimeType, size } = file
  const data = files(account).read(localAttachmentId)?.data
  return data ? { name, mimeType, size, uri: null, data } : null
}

/** The outbox has them now. */
export function forgetFiles(account: Account, sent: readonly ChatInputFile[]): void {
  for (const file of sent) {
    if (file.is === "local-file") files(account).forget(file.localAttachmentId)
  }
}
