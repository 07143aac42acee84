import type { IncomingMessage, ServerResponse } from "node:http"
import { drawRipeningRoom } from "./drawRipeningRoom.ts"

export const picturePath = "/api/pictures"

/** Hands on pictures of other sites: `{url}` is the picture's own address, `{width}` in pixels. */
export const thumbnailTemplate = `${picturePath}/elsewhere?url={url}&width={width}`

/** Where the service has a picture of that name and size, in pixels. */
export const pictureUrl = (name: string, width: number, height: number): string =>
  `https://oska-cloud.localhost${picturePath}/${fileName(name, width, height)}.svg`

/** The same on somebody else's site. */
export const webPictureUrl = (site: string, name: string, width: number, height: number): string =>
  `https://${site}/pictures/${fileName(name, width, height)}.jpg`

const fileName = (name: string, width: number, height: number): string =>
  `${name.toLowerCase().replace(/\W+/g, "-")}-${width}x${height}`

/** The pictures that answers speak of. The name alone decides what is on them, so none is fetched. */
export function answerPicture({ url = "" }: IncomingMessage, response: ServerResponse): void {
  const { pathname, searchParams } = new URL(url, "https://oska-cloud.localhost")
  const address = searchParams.get("url") ?? pathname
  const [, name, width, height] = /\/([\w-]+)-(\d{2,4})x(\d{2,4})\.(?:svg|jpg)$/.exec(address) ?? []
  if (!name) {
    response.writeHead(404).end()
    return
  }
  response
    .writeHead(200, {
      "content-type": "image/svg+xml",
      "cache-control": "max-age=86400",
      "cross-origin-resource-policy": "cross-origin"
    })
    .end(drawRipeningRoom(name, Number(width), Number(height)))
}
