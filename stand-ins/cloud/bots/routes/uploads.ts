/*
 * Hands out places for files that a user wants to give to a bot. They are created under the
 * person's id with the type "bot", and the previewUrl of each comes back as the uri by which a
 * message later names the file.
 */
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { StoredFiles } from "../../files/StoredFiles.ts"
import type { Account } from "../../people/Account.ts"

/** Files go to the same storage as those of chats. */
export const uploads = (
  { person }: Account,
  files: StoredFiles
): GroupHandlers<BotContract["files"]> => ({
  requestUploads({ files: wanted }) {
    const places = files.createUploads(
      person.id,
      wanted.map((file) => ({ ...file, type: "bot" }))
    )
    return {
      uploads: places.map(({ uploadUrl, headers, previewUrl }) => ({
        uploadUrl,
        headers: { ...headers },
        uri: previewUrl
      }))
    }
  }
})
