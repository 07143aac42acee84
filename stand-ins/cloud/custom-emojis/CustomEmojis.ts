/*
 * Keeps a workspace's emojis and their pictures in the workspace's part of the cloud data. The
 * list and the picture bytes are stored apart and joined by the asset name, so whoever adds an
 * emoji has to store both. The first workspace also has built-in emojis, whose pictures are made
 * from drawings on request and not read from the data.
 */
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import type { CloudData } from "../base/CloudData.ts"
import { organizations } from "../people/organizations.ts"
import { firstAliases, firstEmojis } from "./firstEmojis.ts"

export interface StoredEmoji extends CustomEmojiItem {
  /** The name of its picture. A new picture has a new one: pages keep them for a day. */
  readonly asset: string
}

export interface EmojiPicture {
  readonly type: string
  readonly content: Uint8Array | string
}

/** The emojis of one workspace. Only the first one has some from the beginning. */
export class CustomEmojis {
  readonly #data: CloudData
  readonly #isFirst: boolean

  constructor(data: CloudData, workspaceId: string) {
    this.#data = data.within(workspaceId)
    this.#isFirst = workspaceId === organizations[0]?.workspaces[0]?.id
  }

  /** By their shortcodes. */
  get all(): readonly StoredEmoji[] {
    return this.#data.read("custom emojis", this.#isFirst ? first : [])
  }

  /**
   * Sorts a copy, so the caller's array keeps its order. The comparison goes by character codes,
   * as for the built-in list.
   */
  set all(emojis: readonly StoredEmoji[]) {
    this.#data.write(
      "custom emojis",
      emojis.toSorted((a, b) => (a.shortcode < b.shortcode ? -1 : 1))
    )
  }

  get catalog(): CustomEmojiCatalog {
    return Object.fromEntries(
      this.all.map(({ shortcode, asset, description, tags, aliasOf }) => [
        shortcode,
        { asset, description, tags, aliasOf }
      ])
    )
  }

  keepPicture(asset: string, content: Uint8Array): void {
    this.#data.writeBytes(`custom emojis/${asset}`, content)
  }

  picture(asset: string): EmojiPicture | null {
    // In the first workspace, "wheel.svg" finds the drawing "wheel", and a built-in name wins over
    // stored bytes of the same name. Elsewhere the same name leads to the stored bytes.
    const drawing = this.#isFirst && firstEmojis[asset.replace(/\.svg$/, "")]?.drawing
    if (drawing) {
      const content = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">${drawing}</svg>`
      return { type: "image/svg+xml", content }
    }
    const content = this.#data.readBytes(`custom emojis/${asset}`)
    // The type rests on the ending of the name alone: "pier.png" gives image/png.
    return content && { type: `image/${asset.split(".").at(-1)}`, content }
  }
}

const common = {
  createdBy: { name: "Nora Lindqvist", email: "nora@tidewater.example" },
  createdAt: new Date("2026-03-02T08:00:00Z")
}

/**
 * The name has to be a key of firstEmojis, or loading the module throws. ("done", "on-it") gives
 * an alias with the picture, description and tags of "on-it", while ("wheel", "wheel") gives
 * aliasOf null.
 */
const toFirst = (shortcode: string, name: string): StoredEmoji => ({
  ...common,
  shortcode,
  asset: `${name}.svg`,
  aliasOf: shortcode === name ? null : name,
  isPinned: shortcode === "low-tide",
  description: firstEmojis[name]!.description,
  tags: [...firstEmojis[name]!.tags]
})

const first: readonly StoredEmoji[] = [
  ...Object.keys(firstEmojis).map((name) => toFirst(name, name)),
  ...Object.entries(firstAliases).map(([alias, name]) => toFirst(alias, name))
].toSorted((a, b) => (a.shortcode < b.shortcode ? -1 : 1))
