export {
  findCustomEmojiShortcodes,
  findTrailingCandidateStart,
  normalizeShortcode
} from "./findCustomEmojiShortcodes.ts"
export { buildCustomEmojiCatalogUrl, buildCustomEmojiImageUrl, customEmojiPath } from "./catalog.ts"
export type {
  CustomEmojiCatalog,
  CustomEmojiCatalogEntry,
  CustomEmojiCatalogResponse
} from "./catalogSchema.ts"
