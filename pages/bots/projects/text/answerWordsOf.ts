import type { ActorRef } from "../room/actors.ts"
import { parseRoomText } from "../room/roomText.ts"

/** What somebody has written in a room, for a question that takes only words. */
export const answerWordsOf = (text: string, nameOf: (ref: ActorRef) => string): string =>
  parseRoomText(text)
    .map((part) => {
      switch (part.kind) {
        case "text":
          return part.text
        case "here":
          return "@here"
        case "doc":
          return part.path.split("/").at(-1)!
        default:
          return `@${nameOf(part.target)}`
      }
    })
    .join("")
    .trim()
