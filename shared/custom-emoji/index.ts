export {
  findCustomEmojiShortcodes,
  findTrailingCandidateStart,
  type CustomEmojiMatch
} from "./findCustomEmojiShortcodes.ts"
export {
  buildCustomEmojiCatalogUrl,
  buildCustomEmojiImageUrl,
  customEmojiCatalogResponseSchema,
  customEmojiPath,
  type CustomEmojiCatalog,
  type CustomEmojiCatalogEntry
} from "./catalog.ts"
