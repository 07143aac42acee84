/*
 * Lists the folders in a composer's menu if the page has a desktop interface, and hides them
 * otherwise. Both answers are constants and keep their identity between renders. The submenu
 * itself sits behind a dynamic import.
 */
import { createLateComponent } from "../../../base/design-system/index.ts"
import type { ListedElsewhere, SubMenuCallbacks } from "../../composer/index.ts"
import { usePageLocalFolderApi } from "../desktop/usePageLocalFolderApi.ts"

const ChatFolderMenu = createLateComponent<SubMenuCallbacks>(
  async () => (await import("./ChatFolderMenu.tsx")).ChatFolderMenu
)

const shown: ListedElsewhere = {
  access: "write",
  renderSubMenu: (callbacks) => <ChatFolderMenu {...callbacks} />
}
const hidden: ListedElsewhere = { access: "hidden" }

/** What a composer's menu offers of the folders of its chat. */
export const useFoldersSetting = (isOffered: boolean): ListedElsewhere =>
  usePageLocalFolderApi(isOffered).api ? shown : hidden
