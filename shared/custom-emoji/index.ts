export {
  findCustomEmojiShortcodes,
  findTrailingCandidateStart,
  normalizeShortcode,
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
