import { getFileId, type ChatInputFile } from "../../../talk/composer/index.ts"
import { getMessageFileKey } from "../../session/index.ts"
import type { CodeMessageData } from "../payload/codeMessagePayload.ts"
import { messageFileFromAttachmentReference } from "../payload/messageFiles.ts"

/** Puts what was written meanwhile behind a message that comes back. */
export const withFollowUp = <Data extends CodeMessageData>(
  edit: Data,
  followUp: CodeMessageData
): Data => ({
  ...edit,
  message: [...edit.message, { type: "text", content: "\n\n" }, ...followUp.message],
  connectors: addNew(edit.connectors, followUp.connectors, ({ id }) => id),
  annotations: addNew(edit.annotations, followUp.annotations, ({ id }) => id),
  files: addNew(edit.files, followUp.files, draftFileKey)
})

function addNew<Item>(
  items: readonly Item[],
  added: readonly Item[],
  keyOf: (item: Item) => string
): Item[] {
  const known = new Set(items.map(keyOf))
  return [...items, ...added.filter((item) => !known.has(keyOf(item)))]
}

/** The same file can be attached under several ids, and the service knows it by one. */
function draftFileKey(file: ChatInputFile): string {
  const upload = file.is === "local-file" ? file.upload : undefined
  const part =
    upload?.status === "uploaded" ? messageFileFromAttachmentReference(upload.reference) : null
  return part ? getMessageFileKey(part) : getFileId(file)
}
