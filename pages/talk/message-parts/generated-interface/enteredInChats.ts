import type { EnteredValues } from "#shared/records/generated-ui/OpenUiState.ts"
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

enteredValuesSource.take = (chatId) =>
  enteredInChats.store.list().flatMap((block): EnteredValues[] => {
    const { place, values } = block
    if (place?.chatId !== chatId || sent.has(block)) return []
    sent.add(block)
    const { messageId, messageVersion } = place
    return [{ messageId, messageVersion, values: pickSendableOpenUiValues(values) }]
  })
