import {
  customEmojiPath,
  type CustomEmojiCatalog,
  type CustomEmojiCatalogEntry
} from "#shared/custom-emoji/index.ts"
import type { IncomingMessage, ServerResponse } from "node:http"
import { organizations } from "../people/organizations.ts"
import { firstAliases, firstEmojis } from "./firstEmojis.ts"

/** A workspace's catalogue, or one of its pictures. Only the first workspace has some. */
export function answerCustomEmojis({ url = "" }: IncomingMessage, response: ServerResponse): void {
  const [workspaceId, asset] = url.slice(customEmojiPath.length + 1).split(/[/?]/)
  const drawing = firstEmojis[asset?.replace(/\.svg$/, "") ?? ""]?.drawing
  if (workspaceId !== organizations[0]?.workspaces[0]?.id) {
    response.writeHead(404).end()
  } else if (!asset) {
    response
      .writeHead(200, { "content-type": "application/json" })
      .end(JSON.stringify({ emojis: catalog }))
  } else if (drawing) {
    response
      .writeHead(200, { "content-type": "image/svg+xml", "cache-control": "max-age=86400" })
      .end(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">${drawing}</svg>`)
  } else response.writeHead(404).end()
}

const toEntry = (name: string, aliasOf: string | null): CustomEmojiCatalogEntry => {
  const { description, tags } = firstEmojis[name]!
  return { asset: `${name}.svg`, description, tags: [...tags], aliasOf }
}

const catalog: CustomEmojiCatalog = Object.fromEntries([
  ...Object.keys(firstEmojis).map((name) => [name, toEntry(name, null)] as const),
  ...Object.entries(firstAliases).map(([alias, name]) => [alias, toEntry(name, name)] as const)
])
