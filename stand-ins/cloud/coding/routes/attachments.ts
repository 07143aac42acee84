/*
 * Hands out places to upload files to, and later tells which of the files have arrived. Both calls
 * first look up the session or project that the files are for, and both work under the id of the
 * account's person. The attachment id that the first call gives out, the last part of the
 * preview's URL, is what the second one takes back.
 */
import { basename } from "node:path/posix"
import {
  FILE_UPLOAD_REJECTED,
  MAX_UPLOAD_ATTACHMENT_SIZE_BYTES,
  type FileRejection
} from "#shared/records/chat-files/index.ts"
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { refusal } from "../refuse.ts"

/** Files go to the same storage as those of chats. */
export function attachments({
  account,
  files,
  sessions,
  projects
}: Coding): Handlers<"attachments"> {
  type Target = Parameters<Handlers<"attachments">["confirmUploads"]>[0]["target"]
  const check = (target: Target): void => {
    if (target.type === "existing_session") sessions.find(target.sessionId)
    else projects.find(target.projectId)
  }
  const hasArrived = (id: string): boolean => files.get(`/${account.person.id}/${id}`) !== null
  return {
    requestUploads({ target, files: wanted }) {
      check(target)
      // Sizes are checked before places are made, so one bad file refuses the whole request and no
      // places are left over for the others.
      for (const file of wanted) refuseBySize(file)
      const places = files.createUploads(
        account.person.id,
        wanted.map(({ fileName: name, mimeType, sizeBytes: size }) => ({
          name,
          mimeType,
          size,
          type: "code"
        }))
      )
      return {
        uploads: places.map(({ uploadUrl: url, headers, previewUrl }) => ({
          attachmentId: basename(previewUrl),
          transfer: { url, method: "PUT", headers: { ...headers }, credentials: "omit" as const }
        }))
      }
    },
    confirmUploads({ target, attachmentIds }) {
      check(target)
      return {
        confirmedAttachments: attachmentIds.filter(hasArrived),
        unconfirmedAttachments: attachmentIds
          .filter((id) => !hasArrived(id))
          .map((attachmentId) => ({ attachmentId, reason: "not_uploaded" as const }))
      }
    }
  }
}

function refuseBySize({ fileName, sizeBytes }: { fileName: string; sizeBytes: number }): void {
  // From 1 byte up to and including the limit is fine. 0 bytes gives "empty_file", and one byte
  // over the limit gives "too_large".
  if (sizeBytes > 0 && sizeBytes <= MAX_UPLOAD_ATTACHMENT_SIZE_BYTES) return
  const rejection: FileRejection = sizeBytes > 0 ? "too_large" : "empty_file"
  const message = `${fileName} can't be sent.`
  throw refusal("BAD_REQUEST", FILE_UPLOAD_REJECTED, message, { rejection, fileName })
}
