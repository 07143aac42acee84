import { uriLinksFromText, type Text } from "#engines/markdown/index.ts"
import { transformPhrasing } from "../../markdown/index.ts"
import { SESSION_ADDRESS } from "./sessionLinksOf.ts"

/** Makes links of the addresses of coding sessions that stand in a text as they are. */
export const SESSION_LINKS_TRANSFORM = transformPhrasing((node, isTrailing) =>
  node.type === "text" && holdsSession(node as Text, isTrailing)
    ? uriLinksFromText(node as Text)
    : null
)

/** Half an address is that of another session. */
const holdsSession = ({ value }: Text, isTrailing: boolean): boolean =>
  value.includes(SESSION_ADDRESS) && !(isTrailing && /:\/\/code-session\/\S*$/.test(value))
