import { ipc } from "../rpc/index.ts"
import { getDesktopAPI } from "./getDesktopAPI.ts"
import { linkOpenerApi } from "./linkOpenerApi.ts"
import { localFileUrlsApi } from "./localFileUrlsApi.ts"
import { rendererCommandSubscription } from "./rendererCommandSubscription.ts"
import { keyboardLayoutSubscription, keymapSubscription } from "./shortcutSubscriptions.ts"

const bridge = getDesktopAPI()

/**
 * Everything that the desktop does for the page; null in a plain browser. Each group of commands adds
 * its functions here with a line of its own, and they replace earlier ones of the same name.
 */
export const desktopApi = bridge && {
  ...bridge,
  ...keymapSubscription(ipc),
  ...keyboardLayoutSubscription(ipc),
  ...rendererCommandSubscription(ipc),
  ...linkOpenerApi(ipc),
  ...localFileUrlsApi(ipc)
}

export type PageDesktopAPI = NonNullable<typeof desktopApi>
