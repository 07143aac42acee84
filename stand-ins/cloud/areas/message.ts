import type { MessageHandlers } from "#shared/service/message.ts"
import type { Chats } from "../chats/Chats.ts"

export const message = (chats: Chats): MessageHandlers => ({
  all({ chatId, turns, cursor }) {
    const conversation = chats.openToRead(chatId)
    return turns === undefined ? conversation.whole() : conversation.page(turns, cursor)
  },
  get: ({ chatId, messageId, messageVersion }) =>
    chats.openToRead(chatId).message({ id: messageId, version: messageVersion }),
  setActive: (key) => chats.openWith(key.id).show(key),
  delete({ chatId, turn }) {
    chats.removeFrom(turn, chatId)
    return { deletedChat: turn === 0 }
  },
  react: ({ chatId, id, version, reaction }) =>
    chats.open(chatId).change({ id, version }, { reaction }),
  /** Asks about the third answer of a chat: by then people know what they think. */
  checkSatisfactionPulse({ chatId, messageId, messageVersion }) {
    const { turn } = chats.open(chatId).message({ id: messageId, version: messageVersion })
    return turn === 2
      ? { show: true, pulseId: `${chatId} ${turn}` }
      : { show: false, pulseId: null }
  },
  // Whoever wants to know finds them among the requests that arrived.
  answerSatisfactionPulse() {},
  detailSatisfactionPulse() {}
})
