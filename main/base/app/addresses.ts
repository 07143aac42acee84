/** The name under which the app's own pages and files live. */
export const DESKTOP_APP_DOMAIN = "oska.localhost"
export const DESKTOP_APP_HOST = `app.${DESKTOP_APP_DOMAIN}`
export const DESKTOP_APP_ORIGIN = `https://${DESKTOP_APP_HOST}`

/** Serves the smaller pages and local files, and carries links into the app. */
export const FILE_PROTOCOL_SCHEME = "wendle"

/**
 * Programs that the assistant has written run there, each host a site of its own. After one that never
 * ended, no other starts at its host for some seconds: there are several, for each running program another.
 */
export const CANVAS_RENDERER_HOSTS: readonly string[] = Array.from(
  { length: 12 },
  (_, index) => `canvas-${index + 1}`
)
