/** Begins the addresses of all of them, on the service and on the app's own origin. */
export const customEmojiPath = "/api/custom-emojis"

export const buildCustomEmojiCatalogUrl = (workspaceId: string): string =>
  `${customEmojiPath}/${encodeURIComponent(workspaceId)}`

export const buildCustomEmojiImageUrl = (workspaceId: string, asset: string): string =>
  `${buildCustomEmojiCatalogUrl(workspaceId)}/${encodeURIComponent(asset)}`
