import type { IncomingMessage, ServerResponse } from "node:http"
import { drawRipeningRoom } from "./drawRipeningRoom.ts"

export const picturePath = "/api/pictures"

/** Where the service has a picture of that name and size, in pixels. */
export function pictureUrl(name: string, width: number, height: number): string {
  const slug = name.toLowerCase().replace(/\W+/g, "-")
  return `https://oska-cloud.localhost${picturePath}/${slug}-${width}x${height}.svg`
}

/** The pictures that answers speak of. The name alone decides what is on them. */
export function answerPicture({ url = "" }: IncomingMessage, response: ServerResponse): void {
  const [, name, width, height] = /\/([\w-]+)-(\d{2,4})x(\d{2,4})\.svg$/.exec(url) ?? []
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
