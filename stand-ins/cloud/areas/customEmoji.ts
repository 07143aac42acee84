/*
 * Lists, adds, changes and deletes the custom emojis of a workspace. Anyone with the account may
 * list them, but the three changes first pass a check for the admin role. Each request opens the
 * collection afresh, works out a new list and assigns it whole. The shortcode identifies an emoji
 * throughout and also serves as the cursor between pages.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import { CUSTOM_EMOJI_MAX_RAW_UPLOAD_BYTES } from "#shared/records/custom-emoji/limits.ts"
import type { CustomEmojiHandlers } from "#shared/service/customEmoji.ts"
import type { CloudData } from "../base/CloudData.ts"
import { findOne } from "../base/findOne.ts"
import { CustomEmojis, type StoredEmoji } from "../custom-emojis/CustomEmojis.ts"
import { readPictureType } from "../custom-emojis/readPictureType.ts"
import type { Account } from "../people/Account.ts"

export function customEmoji(account: Account, data: CloudData): CustomEmojiHandlers {
  // Opened per request, because the account can enter another workspace in between.
  const open = () => new CustomEmojis(data, account.workspace.id)
  const openToChange = (): CustomEmojis => {
    const { person, organization } = account
    if (person.roles[organization.id] !== "admin") throw new TRPCError({ code: "FORBIDDEN" })
    return open()
  }
  return {
    // Pinned emojis pass either filter, the rest only with "all". The cursor works by comparing
    // shortcodes, so it relies on the collection being sorted by them in ascending order.
    list({ filter, search, limit, cursor }) {
      const found = open()
        .all.filter(({ isPinned }) => isPinned || filter === "all")
        .filter((emoji) => isFoundBy(emoji, search.trim().toLowerCase()))
        .filter(({ shortcode }) => !cursor || shortcode > cursor)
      const items = found.slice(0, limit)
      const last = items.at(-1)
      // With a, b and c and a limit of 2, the first page ends with cursor b, and the next one
      // takes what is greater: c. The last page has no cursor.
      return last && items.length < found.length ? { items, nextCursor: last.shortcode } : { items }
    },
    async create({ file, details }) {
      const emojis = openToChange()
      const content = await file.bytes()
      // The type comes from the bytes themselves, not from what the upload calls itself. No
      // recognised type means BAD_REQUEST, as does a picture above the size limit.
      const type = readPictureType(content)
      if (!type || content.length > CUSTOM_EMOJI_MAX_RAW_UPLOAD_BYTES) {
        throw new TRPCError({ code: "BAD_REQUEST" })
      }
      // Aliases stand in the same list, so a new emoji cannot take the shortcode of one either.
      if (emojis.all.some(({ shortcode }) => shortcode === details.shortcode)) {
        throw new TRPCError({ code: "CONFLICT" })
      }
      const { name, email } = account.person
      // The asset gets a random name, with an ending cut from the type: "image/png" leaves "png".
      // The details come first, so they cannot override the fields below them.
      const created: StoredEmoji = {
        ...details,
        asset: `${randomUUID()}.${type.slice("image/".length)}`,
        aliasOf: null,
        isPinned: false,
        createdBy: { name, email },
        createdAt: new Date()
      }
      // The picture is kept before the entry is listed. If that fails, no entry points to a
      // missing picture.
      emojis.keepPicture(created.asset, content)
      emojis.all = [...emojis.all, created]
      return created
    },
    update(change) {
      const emojis = openToChange()
      // The shortcode in the change is the key to search by, so an update cannot rename an emoji.
      const isMeant = ({ shortcode }: StoredEmoji) => shortcode === change.shortcode
      const changed = { ...findOne(emojis.all, isMeant), ...change }
      emojis.all = emojis.all.map((emoji) => (isMeant(emoji) ? changed : emoji))
      return changed
    },
    delete(deleted) {
      const emojis = openToChange()
      // The result is not used. The call stands here for the case that nothing matches.
      findOne(emojis.all, ({ shortcode }) => shortcode === deleted)
      // Aliases of the deleted emoji go with it, as they would point to nothing.
      emojis.all = emojis.all.filter(
        ({ shortcode, aliasOf }) => shortcode !== deleted && aliasOf !== deleted
      )
    }
  }
}

/**
 * Expects words already trimmed and in lower case, as list passes them. An empty search matches
 * everything, because every text includes the empty one.
 */
const isFoundBy = ({ shortcode, description, tags }: StoredEmoji, words: string): boolean =>
  [shortcode, description ?? "", ...tags].some((text) => text.toLowerCase().includes(words))
