import { PRODUCT_TYPES, VISIBILITIES } from "#shared/records/chat/index.ts"
import { useAppSetting } from "../../service/account/index.ts"
import { useChat } from "../conversation/index.ts"

/** Whether the chat around may have folders of this computer. */
export function useAreFoldersOffered(): boolean {
  const { chat, conversation, productType } = useChat()
  const isOn = useAppSetting("oskaWorkLocalFolderEnabled").value
  // Nothing of a temporary chat may stay on the disk.
  const isTemporary = conversation.isTemporary || chat?.visibility === VISIBILITIES.INCOGNITO
  return isOn && productType === PRODUCT_TYPES.WORK && !isTemporary
}
