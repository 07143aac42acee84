import type { MentionTarget } from "../room/actors.ts"
import { parseRoomText } from "../room/roomText.ts"
import { documentHref, HERE_HREF, mentionHref } from "./roomLinks.ts"

/** `nameOf` says how a mention reads. */
export const roomTextToMarkdown = (
  text: string,
  nameOf: (target: MentionTarget) => string
): string =>
  parseRoomText(text)
    .map((part) => {
      switch (part.kind) {
        case "text":
          return part.text
        case "here":
          return markdownLink("@here", HERE_HREF)
        case "doc":
          return markdownLink(part.path.split("/").at(-1)!, documentHref(part.path))
        default:
          return markdownLink(nameOf(part.target), mentionHref(part.target))
      }
    })
    .join("")

/** Names hold anything: none of it is markdown. Behind a backslash a parenthesis would begin a formula. */
const markdownLink = (text: string, href: string): string =>
  `[${text.replaceAll(/\s+/g, " ").replaceAll(/[\\[\]*_`<>&!~$#]/g, String.raw`\$&`)}](<${href}>)`
