import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { chatAppStore } from "../../../parts/chat-lists/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import { keptRequests } from "./keptRequests.ts"

/** Lets the lists of chats know where a message waits, also since an earlier run. Gives the function that ends it. */
export function followUnsentChats(account: Account): () => void {
  const store = keptRequests(account)
  const tell = (): void => {
    chatAppStore.setUnsentChats(store.find().flatMap(([, left]) => readChatId(left) ?? []))
  }
  tell()
  return store.subscribe(tell)
}

/** Null for a new chat, which has no row. */
function readChatId(left: unknown): string | null {
  const request = isRecord(left) ? left["request"] : null
  const chatId = isRecord(request) ? request["chatId"] : null
  return typeof chatId === "string" ? chatId : null
}
