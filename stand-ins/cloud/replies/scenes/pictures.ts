import {
  GENERATED_IMAGE_SPECIAL_URI,
  serializeCustomElementPayloadToMarkdownTag,
  type MessageReference
} from "#shared/records/chat/index.ts"
import { pictureUrl, webPictureUrl } from "../../pictures/answerPicture.ts"
import type { Scene } from "./Scene.ts"
import { searchWeb } from "./tools.ts"

/** Pictures that were found, in all shapes, and one that was made. */
export const pictures: Scene = {
  name: "pictures",
  asksFor: /pictures?|photos?|images?/i,
  title: "Pictures of ripening rooms",
  answer(answer) {
    answer
      .use(
        searchWeb(
          "pictures of ripening rooms",
          found.map(({ title, page }) => ({ title, url: page })),
          1800,
          found.map(toReference)
        )
      )
      .sources([...found.map(toReference), guide])
      .say(
        `Most small dairies build theirs the same way: wooden shelves, a stone or lime wall, one lamp that stays cold.

${element(
  "image-gallery",
  found.map((_, index) => index + 1)
)}

The tall ones show how far apart the shelves stand: 28 cm for wheels of two kilos. More on that in the guide:

${element("link-cards", [guideId])}

I've drawn yours from the floor plan, with the door on the left.

`
      )
      .wait(2500)
      .show({
        type: "generated_image",
        uri: drawnUri,
        url: pictureUrl("your ripening room", 1200, 800),
        title: "Your ripening room",
        width: 1200,
        height: 800
      })
      .say(`![Your ripening room](${drawnUri})\n\nShould the washing table stand by the window?`)
  }
}

const drawnUri = `${GENERATED_IMAGE_SPECIAL_URI.prefix}ripening-room`

const found = [
  { title: "Shelves of spruce", size: [1600, 900], page: "https://alpinedairies.example/cellar" },
  { title: "From floor to ceiling", size: [700, 1200], page: "https://cheesecaves.example/tall" },
  { title: "Washing day", size: [1200, 1200], page: "https://washedrind.example/monday" },
  { title: "A long wall of wheels", size: [2400, 700], page: "https://cheesecaves.example/long" },
  { title: "Pinned by somebody", size: [900, 900], page: "https://pins.blocked.example/4711" },
  { title: "Lime on brick", size: [900, 1300], page: "https://oldcellars.example/lime" },
  { title: "One lamp", size: [1300, 900], page: "https://oldcellars.example/lamp" }
] as const

const toReference = (
  { title, size, page }: (typeof found)[number],
  index: number
): MessageReference => ({
  id: index + 1,
  title,
  url: webPictureUrl(new URL(page).hostname, title, size[0], size[1]),
  source: "web",
  metadata: {
    width: size[0],
    height: size[1],
    original_page_url: page,
    image_source: new URL(page).hostname
  }
})

const guideId = found.length + 1

const guide: MessageReference = {
  id: guideId,
  title: "How to build a ripening room",
  url: "https://alpinedairies.example/guides/ripening-room",
  source: "alpinedairies.example",
  date: "2025-11-03",
  description: "Shelves, air and light for rooms of up to twenty square metres.",
  metadata: {
    thumbnail: webPictureUrl("alpinedairies.example", "Building a ripening room", 640, 360)
  }
}

const element = (type: string, referenceIds: readonly number[]): string =>
  serializeCustomElementPayloadToMarkdownTag({
    type,
    attributes: { referenceIds: referenceIds.map(String) }
  })
