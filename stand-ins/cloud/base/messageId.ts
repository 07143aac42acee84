import { randomUUID } from "node:crypto"

// A message's id begins with its chat's, so that the message alone tells where it is.

export const makeMessageId = (chatId: string, name: string = randomUUID().slice(0, 8)): string =>
  `${chatId}.${name}`

export const chatIdOf = (messageId: string): string => messageId.split(".")[0]!
