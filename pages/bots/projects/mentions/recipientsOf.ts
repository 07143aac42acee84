/*
 * Works out from a post's text which bots are going to act on it. A call to everybody settles it
 * at once; otherwise the mentions and then the default are gathered. Null means that no bot is
 * called.
 */
import type { ActorRef } from "../room/actors.ts"
import type { RoomActor } from "../room/resolveActor.ts"
import { mentionToken, parseRoomText } from "../room/roomText.ts"

/** Who is going to do something about a post. */
export type PostRecipients =
  | { readonly kind: "everyone" }
  | { readonly kind: "some"; readonly actors: readonly RoomActor[] }

/** `defaultTo` reads what mentions nobody. People decide for themselves. */
export function recipientsOf(
  text: string,
  defaultTo: ActorRef | null,
  resolve: (ref: ActorRef) => RoomActor
): PostRecipients | null {
  const parts = parseRoomText(text)
  if (parts.some(({ kind }) => kind === "here")) return { kind: "everyone" }
  const called = parts.flatMap((part) => (part.kind === "mention" ? part.target : []))
  const bots = new Map<string, ActorRef>()
  // The default goes last and through the same check, so a lead who is also mentioned isn't listed
  // twice. People and null fall through.
  for (const ref of [...called, defaultTo]) {
    if (ref?.kind === "lead" || ref?.kind === "kivet") {
      const token = mentionToken(ref)
      if (!bots.has(token)) bots.set(token, ref)
    }
  }
  return bots.size === 0 ? null : { kind: "some", actors: [...bots.values()].map(resolve) }
}
