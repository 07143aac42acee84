import {
  createOpenUiStateStore,
  pickSendableOpenUiValues,
  type SavedOpenUiBlock
} from "../../../parts/generated-interface/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { enteredValuesSource } from "../../host/index.ts"

/** Of the interfaces in all chats: whoever comes back to a chat finds what they have entered. */
export const enteredInChats = { store: createOpenUiStateStore() }

/** Every change makes a new block, so these are what the service knows already. */
const sent = new WeakSet<SavedOpenUiBlock>()

keepForAccount({ reset: () => void (enteredInChats.store = createOpenUiStateStore()) })

enteredValuesSource.take = (chatId) => {
  const blocks = enteredInChats.store
    .list()
    .filter((block) => block.place?.chatId === chatId && !sent.has(block))
  const accept = () => blocks.forEach((block) => sent.add(block))
  accept()
  return {
    blocks: blocks.map(({ place, values }) => {
      const { messageId, messageVersion } = place!
      return { messageId, messageVersion, values: pickSendableOpenUiValues(values) }
    }),
    accept,
    restore: () => blocks.forEach((block) => sent.delete(block))
  }
}
