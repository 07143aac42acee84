import type { McpUiResourcePermissions } from "@modelcontextprotocol/ext-apps/app-bridge"

/**
 * What an app gets of what it declares. Never microphone and camera: the window has the right to them, so the
 * browser would give them to the app's frame without a question.
 */
export const grantPermissions = ({
  geolocation,
  clipboardWrite
}: McpUiResourcePermissions = {}): McpUiResourcePermissions => ({
  ...(geolocation && { geolocation }),
  ...(clipboardWrite && { clipboardWrite })
})
