import { ipc } from "../rpc/index.ts"
import { appProvidedToolsApi } from "./appProvidedToolsApi.ts"
import { approvalPromptsApi } from "./approvalPromptsApi.ts"
import { changeSetUndosApi } from "./changeSetUndosApi.ts"
import { codeCloudReachabilityApi } from "./codeCloudReachabilityApi.ts"
import { connectorsChangedApi } from "./connectorsChangedApi.ts"
import { folderAccessApi } from "./folderAccessApi.ts"
import { getDesktopAPI } from "./getDesktopAPI.ts"
import { hurryCodingApi } from "./hurryCodingApi.ts"
import { linkOpenerApi } from "./linkOpenerApi.ts"
import { localFileUrlsApi } from "./localFileUrlsApi.ts"
import { pageFailuresApi } from "./pageFailuresApi.ts"
import { panelKeysApi } from "./panelKeysApi.ts"
import { projectFoldersApi } from "./projectFoldersApi.ts"
import { quorvelAppViewsApi } from "./quorvelAppViewsApi.ts"
import { rendererCommandSubscription } from "./rendererCommandSubscription.ts"
import { keyboardLayoutSubscription, keymapSubscription } from "./shortcutSubscriptions.ts"
import { sporleApi } from "./sporleApi.ts"
import { trustBrowserDomainApi } from "./trustBrowserDomainApi.ts"
import { unreadChatsApi } from "./unreadChatsApi.ts"
import { unseenCodeSessionsApi } from "./unseenCodeSessionsApi.ts"

const bridge = getDesktopAPI()
const unreadChats = unreadChatsApi(ipc)

/**
 * Everything that the desktop does for the page; null in a plain browser. Each group of commands adds
 * its functions here with a line of its own, and they replace earlier ones of the same name.
 */
export const desktopApi = bridge && {
  ...bridge,
  ...keymapSubscription(ipc),
  ...keyboardLayoutSubscription(ipc),
  ...rendererCommandSubscription(ipc),
  ...codeCloudReachabilityApi(ipc),
  ...linkOpenerApi(ipc),
  ...localFileUrlsApi(ipc),
  ...projectFoldersApi(ipc),
  ...appProvidedToolsApi(ipc),
  ...quorvelAppViewsApi(ipc),
  ...connectorsChangedApi(ipc),
  ...hurryCodingApi(ipc),
  ...panelKeysApi(ipc),
  ...trustBrowserDomainApi(ipc),
  ...folderAccessApi(ipc),
  ...approvalPromptsApi(ipc),
  ...changeSetUndosApi(ipc),
  ...pageFailuresApi(ipc),
  ...sporleApi(ipc),
  ...unseenCodeSessionsApi(ipc),
  ...unreadChats,
  handlers: { ...bridge.handlers, ...unreadChats.handlers }
}

export type PageDesktopAPI = NonNullable<typeof desktopApi>
