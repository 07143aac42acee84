/*
 * Answers a request for a workspace's emoji catalogue as JSON, or for a single picture when the
 * path goes on after the workspace. The account's own workspaces decide what can be read: for
 * another one, the answer is the same bare 404 as for a missing picture.
 */
import type { IncomingMessage, ServerResponse } from "node:http"
import { customEmojiPath } from "#shared/records/custom-emoji/index.ts"
import type { CloudData } from "../base/CloudData.ts"
import type { Account } from "../people/Account.ts"
import { CustomEmojis } from "./CustomEmojis.ts"

/** A workspace's catalogue, or one of its pictures, for those who work there. */
export function answerCustomEmojis(
  { url = "" }: IncomingMessage,
  response: ServerResponse,
  account: Account,
  data: CloudData
): void {
  // The one more character is the slash after the prefix: "/w1/wheel.svg?v=2" behind it gives "w1"
  // and "wheel.svg".
  const [workspaceId = "", asset] = url.slice(customEmojiPath.length + 1).split(/[/?]/)
  const isOwn = account.organizations.some(({ workspaces }) =>
    workspaces.some(({ id }) => id === workspaceId)
  )
  const emojis = isOwn ? new CustomEmojis(data, workspaceId) : null
  if (emojis && !asset) {
    // Even with the 404, the empty catalogue is sent as JSON.
    const isEmpty = emojis.all.length === 0
    response
      .writeHead(isEmpty ? 404 : 200, { "content-type": "application/json" })
      .end(JSON.stringify({ emojis: emojis.catalog }))
    return
  }
  const picture = asset ? emojis?.picture(decodeURIComponent(asset)) : null
  if (!picture) {
    response.writeHead(404).end()
    return
  }
  // With nosniff, the browser keeps to the type that was derived from the picture's name.
  response
    .writeHead(200, {
      "content-type": picture.type,
      "x-content-type-options": "nosniff",
      "cache-control": "max-age=86400"
    })
    .end(picture.content)
}
