/*
 * Holds the format of a room's text, in which people, bots, the lead, everybody and documents
 * stand as tokens. mentionToken and docToken write tokens, and parseRoomText splits a text into
 * parts and undoes both the encoding and the escaping. partToPlain turns a part into words, with
 * names from the caller's resolve. Typed text has to be escaped before tokens are joined to it:
 * escaping the whole would turn the tokens into text, too.
 */
import { stripMarkdown } from "#shared/desktop/notifications/stripMarkdown.ts"
import { decodeUriText } from "#shared/helpers/values/decodeUriText.ts"
import type { ActorRef, MentionTarget } from "./actors.ts"

/** A text of a room in which mentions and documents stand as tokens. */
export type RoomTextPart =
  | { readonly kind: "text"; readonly text: string }
  | { readonly kind: "mention"; readonly target: MentionTarget }
  /** Everybody in the room. */
  | { readonly kind: "here" }
  | { readonly kind: "doc"; readonly path: string }

export const HERE_TOKEN = "<!here>"
const LEAD_TOKEN = "<@lead>"

/** Its groups: a person, a bot's owner, the bot, a document's path. */
export const TOKEN = /<(?:@p:([^>\s/]+)|@b:([^>\s/]+)\/([^>\s/]+)|#([^>\s]+)|@lead|!here)>/g

export function mentionToken(target: MentionTarget): string {
  if (target.kind === "lead") return LEAD_TOKEN
  // Encoded, an id can hold no "/", ">" or space, which would end the token or part owner from bot
  // in the wrong place.
  const id = encodeURIComponent(target.id)
  return target.kind === "person"
    ? `<@p:${id}>`
    : `<@b:${encodeURIComponent(target.ownerId)}/${id}>`
}

/**
 * Slashes are encoded as well: "a/b.md" gives "<#a%2Fb.md>".
 */
export const docToken = (path: string): string => `<#${encodeURIComponent(path)}>`

/** What somebody has typed, or what came from outside, never passes for a token. */
export const escapeRoomText = (text: string): string => text.replaceAll(/<(?=[@!#~])/g, "<~")
const unescapeRoomText = (text: string): string => text.replaceAll(/<~(?=[@!#~])/g, "<")

export function parseRoomText(text: string): readonly RoomTextPart[] {
  const parts: RoomTextPart[] = []
  let end = 0
  const addText = (until: number): void => {
    // Nothing is added between two tokens that touch, and an empty text has no parts. Unescaping
    // has to wait until the text is split, or an escaped token would be found as a real one.
    if (until > end) parts.push({ kind: "text", text: unescapeRoomText(text.slice(end, until)) })
  }
  // matchAll works on a copy of the shared pattern and never moves its lastIndex.
  for (const match of text.matchAll(TOKEN)) {
    addText(match.index)
    parts.push(tokenPart(match))
    end = match.index + match[0].length
  }
  addText(text.length)
  return parts
}

/**
 * The groups of the other alternatives are undefined, which tells the kinds apart. The lead and
 * "here" have no group, so the token itself decides.
 */
export function tokenPart(match: RegExpExecArray): Exclude<RoomTextPart, { kind: "text" }> {
  const [token, personId, ownerId, botId, path] = match
  if (personId !== undefined) {
    return { kind: "mention", target: { kind: "person", id: decodeUriText(personId) } }
  }
  if (ownerId !== undefined && botId !== undefined) {
    const target = {
      kind: "kivet",
      ownerId: decodeUriText(ownerId),
      id: decodeUriText(botId)
    } as const
    return { kind: "mention", target }
  }
  if (path !== undefined) return { kind: "doc", path: decodeUriText(path) }
  return token === HERE_TOKEN ? { kind: "here" } : { kind: "mention", target: { kind: "lead" } }
}

/** A bot comes with the short name of whose it is. */
export type ResolvedName =
  | string
  | { readonly name: string; readonly ownerShortName?: string | undefined }

export interface PlainOptions {
  /** As bots read it. */
  readonly forAgents?: boolean
  /** Bare names, without "@". */
  readonly asNames?: boolean
}

export function partToPlain(
  part: RoomTextPart,
  resolve: (ref: ActorRef) => ResolvedName,
  { forAgents = false, asNames = false }: PlainOptions = {}
): string {
  switch (part.kind) {
    case "text":
      return stripMarkdown(part.text)
    case "doc":
      // split gives at least one piece, so there is a last one: "a/b.md" gives "b.md".
      return part.path.split("/").at(-1)!
    case "here":
      return "@here"
    default: {
      const resolved = resolve(part.target)
      const { name, ownerShortName } =
        typeof resolved === "string" ? { name: resolved, ownerShortName: undefined } : resolved
      const mark = asNames ? "" : "@"
      if (ownerShortName === undefined) return `${mark}${name}`
      // The form for bots keeps its "@" even with asNames.
      return forAgents
        ? `@${name} (${ownerShortName}'s Kivet)`
        : `${mark}${name} · ${ownerShortName}`
    }
  }
}

export const roomTextToPlain = (
  text: string,
  resolve: (ref: ActorRef) => ResolvedName,
  options: PlainOptions = {}
): string =>
  parseRoomText(text)
    .map((part) => partToPlain(part, resolve, options))
    .join("")

/** Whether it is one token and nothing else. */
export const isMentionToken = (text: string): boolean => {
  // Even a space beside the token makes a second part, and an empty text has no first one.
  const [part, ...others] = parseRoomText(text)
  return others.length === 0 && part !== undefined && part.kind !== "text"
}
